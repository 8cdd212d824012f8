#pragma once

#include <QCoroTask>
#include <string>

namespace Zedoza::Game {

struct MailMessage;

// The player's way to support: a mail with room for their words, above all that support needs to find them.
struct SupportEmail {
    // Opens it and uploads the latest log lines. A device without a mail application shows the address, and
    // answers false.
    static QCoro::Task<bool> Prompt(std::string subject = {});
    static QCoro::Task<MailMessage> PrepareMailMessage(std::string subject);
};

}
