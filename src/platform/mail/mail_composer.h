#pragma once

#include <string>

#include "platform/sdk.h"

namespace Zedoza::Game {

struct MailMessage {
    std::string recipient;
    std::string subject;
    std::string htmlBody;
};

// Lets the player choose a mail application, and opens it with a message to finish.
class MailComposer : public Sdk<MailComposer> {
public:
    static std::unique_ptr<MailComposer> MakeDesktopForm();

    // False: no application took it.
    virtual bool Compose(const MailMessage& message, const std::string& chooserTitle) = 0;
};

}
