#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>
#include <string_view>

#include "services/social/transport/social_error_codes.h"
#include "services/transport/service_command.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services::Social {

// A request to the social service, with the members that follow the common ones in its body.
ServiceCommand SocialCommand(std::string action, Json members = Json::object());

// Commands that share an action and name their own under a second key of the query:
//     constexpr CommandFamily TeamCommand{"Team", "TeamAction"};
//     TeamCommand("Join", {{"TeamId", teamId}})
struct CommandFamily {
    std::string_view action;
    std::string_view queryKey;

    ServiceCommand operator()(std::string subAction, Json members = Json::object()) const;
};

// Posts for one player. Every social client borrows it.
class SocialTransport {
public:
    SocialTransport(ServiceSession session, std::string deviceLanguage);

    // Always ends with a reply; any number may be under way.
    QCoro::Task<ServiceReply> PostCommand(ServiceCommand command) const;

    const ServiceSession& Session() const { return session_; }
    const std::string& Language() const { return deviceLanguage_; }  // "EN"

private:
    ServiceSession session_;
    std::string deviceLanguage_;
};

// For a reply that lacks what it must carry, whatever it says of itself.
void Reject(BaseResponse& reply, std::int32_t errorCode = SocialErrorCodes::ResponseParseError);

// A JSON text, whole or broken, as a log may hold it: short, on one line, and without signatures, signed
// addresses, tokens and what the social network tells of a person.
std::string Redacted(std::string_view text);

}
