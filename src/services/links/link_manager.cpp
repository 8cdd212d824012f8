/*
 * Sends requests about shared links to the link service and checks what comes back. Each call puts
 * its own members on top of the arguments gathered at construction and goes through Post; creating
 * and clicking also pass AwaitLink and StructuredLink::BaseParse, which give a whole link or none.
 */
#include "services/links/link_manager.h"

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services::Link {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Link.LinkManager");

// Takes the body by value, so baseArgs_ stays unchanged for the next call; a member with the same
// name as a base argument wins. As this isn't a coroutine, members is read before it returns and
// may be a temporary.
QCoro::Task<ServiceReply> Post(const char* linkAction, Json body, const Json& members) {
    body.update(members);
    return PostCommand({.service = "Links",
                        .action = "Link",
                        .body = std::move(body),
                        .furtherQuery = {{"LinkAction", linkAction}},
                        .isSigned = true});
}

// A failed request and an unusable reply both answer none, but only the latter is logged here.
QCoro::Task<std::optional<StructuredLink>> AwaitLink(QCoro::Task<ServiceReply> request, const char* verb) {
    const ServiceReply reply = co_await request;
    if (!reply.successful) co_return std::nullopt;
    const Json* object = SafeGetDict(reply.content, "StructuredLink");
    const auto link = object ? StructuredLink::BaseParse(*object) : std::nullopt;
    if (!link)
        log.Error("Failed to ", verb, " a link, structured link ",
                  object ? "failed parse" : "missing from response");
    co_return link;
}

}

std::optional<StructuredLink> StructuredLink::BaseParse(const Json& object) {
    const auto refuse = [](const char* reason) {
        log.Error(reason);
        return std::nullopt;
    };
    StructuredLink link;
    link.AppId = SafeGetInt(object, "AppId");
    if (link.AppId < 1) return refuse("Failed to parse structured link, was missing app id");
    link.CreatedByPlayer = SafeGetLong(object, "CreatedByPlayer");
    if (link.CreatedByPlayer < 1)
        return refuse("Failed to parse structured link, was missing created by player");
    // The default of -1 tells a missing time from a real 0: a reply without CreatedOn gives -1 and
    // is refused, while 0 passes.
    if (SafeGetLong(object, "CreatedOn", -1) < 0) return refuse("No create time for structured link");
    link.CreatedOn = SafeGetDateTime(object, "CreatedOn");
    if (SafeGetLong(object, "ExpiresOn", -1) < 0) return refuse("No expires time for structured link");
    link.ExpiresOn = SafeGetDateTime(object, "ExpiresOn");
    link.URL = SafeGetString(object, "URL");
    if (link.URL.empty()) return refuse("Failed to parse structured link, url was empty");
    link.IsAppLink = SafeGetBool(object, "IsAppLink");
    link.UniqueID = SafeGetString(object, "UniqueID");
    if (link.UniqueID.empty()) return refuse("Failed to parse structured link, unique id");
    return link;
}

LinkManager::LinkManager(const ServiceSession& session, const std::string& deviceLanguage)
    : baseArgs_(session.BaseArgs()) {
    baseArgs_["Language"] = deviceLanguage;
}

// The string can be taken by reference because its text is copied into the JSON before the task is
// returned.
QCoro::Task<std::optional<StructuredLink>> LinkManager::CreateLink(const std::string& url, bool isAppLink) {
    return AwaitLink(Post("Create", baseArgs_, {{"URL", url}, {"IsAppLink", isAppLink}}), "create");
}

QCoro::Task<std::optional<StructuredLink>> LinkManager::ClickLink(const std::string& uniqueId) {
    return AwaitLink(Post("Click", baseArgs_, {{"UniqueId", uniqueId}}), "click");
}

QCoro::Task<bool> LinkManager::LogSend(std::string uniqueId, std::string source) {
    const ServiceReply reply =
        co_await Post("LogSend", baseArgs_, {{"UniqueId", uniqueId}, {"Source", source}});
    co_return reply.successful;
}

}
