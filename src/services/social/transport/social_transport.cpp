/*
 * Builds signed commands for the social service and posts them with the session and language of
 * one player. A command starts with its own members only; PostCommand lays them over the common
 * ones just before sending.
 */
#include "services/social/transport/social_transport.h"

#include <QRegularExpression>

#include "runtime/game_constants.h"

namespace Zedoza::Services::Social {

ServiceCommand SocialCommand(std::string action, Json members) {
    return {.service = Game::GameConstants::CompressSocialCalls ? "SocialCompressed" : "Social",
            .action = std::move(action),
            .body = std::move(members),
            .isSigned = true};
}

ServiceCommand CommandFamily::operator()(std::string subAction, Json members) const {
    ServiceCommand command = SocialCommand(std::string(action), std::move(members));
    command.furtherQuery.emplace_back(queryKey, std::move(subAction));
    return command;
}

SocialTransport::SocialTransport(ServiceSession session, std::string deviceLanguage)
    : session_(std::move(session)), deviceLanguage_(std::move(deviceLanguage)) {}

QCoro::Task<ServiceReply> SocialTransport::PostCommand(ServiceCommand command) const {
    Json body = session_.BaseArgs();
    body["Language"] = deviceLanguage_;
    body.update(command.body);  // a command's own value takes the place of a common one
    command.body = std::move(body);
    return Services::PostCommand(std::move(command));
}

// The whole base part is replaced, so `successful` falls back to false even if the service had
// reported a success.
void Reject(BaseResponse& reply, std::int32_t errorCode) { reply = {.errorCode = errorCode}; }

std::string Redacted(std::string_view text) {
    constexpr std::size_t MaxLength = 2000;
    // Backslashes stand before the quotes of JSON that travels within a JSON string.
    static const QRegularExpression secret(
        R"(((?:Signature|FullUrl|Token|TokenForBusiness|Email|Birthday)\\*"\s*:\s*\\*")[^"]*?(?=\\*"|$))");
    static const QRegularExpression controls("\\p{Cc}");
    // The text is cut before it is masked, so a secret may have lost its closing quote; the
    // pattern therefore also accepts the end of the text. "Token":"abc" and a cut "Token":"ab both
    // keep the name and show *** as the value.
    return QString::fromUtf8(text.substr(0, MaxLength))
        .replace(controls, " ")
        .replace(secret, "\\1***")
        .toStdString();
}

}
