/*
 * Turns a command into one POST to the backend, and whatever comes of it into a ServiceReply.
 * PostCommand writes the body as text, signs that text if asked and awaits the answer, which
 * ParseReply then reads. A failed request, a text that isn't JSON and JSON that is no object each
 * become a reply with an error code and null content, so callers need no handler for parse errors.
 */
#include "services/transport/service_command.h"

#include "common/files/hash.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/logger.h"
#include "runtime/network/backend.h"
#include "runtime/service_locator.h"

namespace Zedoza::Services {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.ServiceCommand");

static ServiceReply Failure(std::int32_t errorCode) { return {{.errorCode = errorCode}}; }

static ServiceReply ParseReply(const std::string& action, const std::string& text) {
    Json content;
    try {
        content = ParseJson(text);
    } catch (const JsonError& error) {
        log.Error("Caught parse exception ", error.what(), " in the reply to ", action);
        return Failure(CommonErrorCodes::ResponseParseError);
    }
    if (!content.is_object()) {
        log.Error("Failed to parse json correctly, the reply to ", action, " is no object");
        return Failure(CommonErrorCodes::ResponseParseError);
    }

    ServiceReply reply;
    reply.successful = SafeGetBool(content, "Successful");
    reply.errorCode = SafeGetInt(content, "ErrorCode", CommonErrorCodes::UnknownErrorCode);
    // Callers that look at the code alone must not take a failure for a success.
    if (!reply.successful && reply.errorCode == CommonErrorCodes::OK)
        reply.errorCode = CommonErrorCodes::UnknownErrorCode;
    // Moved last, since the reads above still need the object.
    reply.content = std::move(content);
    return reply;
}

QCoro::Task<ServiceReply> PostCommand(ServiceCommand command) {
    // Written once and used for both hash and request: a signature fits just the exact text it was
    // made from.
    const std::string body = ToWireText(command.body);
    Game::HttpOptions options{
        .queryParams = std::move(command.furtherQuery), .cacheBust = true, .retry = true, .isPrivate = true};
    // The action goes in front: with furtherQuery {x=1} the pairs are Action, then x=1.
    options.queryParams.insert(options.queryParams.begin(), {"Action", command.action});
    if (command.isSigned) options.headers = {{"Session-Id", HashBody(body)}};

    const Game::HttpResponse response =
        co_await Game::ServiceLocator::Requests->Post(BackendUrl("/" + command.service), body, options);
    if (!response.success) co_return Failure(CommonErrorCodes::RequestTimedOutErrorCode);
    co_return ParseReply(command.action, response.bytes);
}

std::string ToWireText(const Json& value) {
    return value.dump(-1, ' ', true, Json::error_handler_t::replace);
}

std::string HashBody(std::string_view body) {
    return HashUtils::CreateMD5(Text(body, ":", Settings::Current().signingText));
}

}
