/*
 * Asks the storage service for signed addresses and checks what comes back. GetSignedUrls gives
 * each wish a fresh request id, and ParseResponse uses these ids to bring the answers into the
 * order of the wishes. The result is all or nothing: one bad, unknown or missing address fails the
 * whole request. ParseStorageUrl judges a single record and can also be used for records that
 * carry no request id.
 */
#include "services/storage/signed_urls.h"

#include <algorithm>

#include "common/guid.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/device/device.h"
#include "runtime/logging/logger.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services::Storage {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Storage.StorageManager");

namespace {

struct ActionName {
    SignedUrlAction action;
    std::string_view name;
};
// Used in both directions, for writing requests and reading replies. NameOf uses its match without
// checking for the end, so an action needs a row here before it can be used.
constexpr ActionName ActionNames[] = {{SignedUrlAction::Get, "Get"}, {SignedUrlAction::Post, "Post"}};

std::string_view NameOf(SignedUrlAction action) {
    return std::ranges::find(ActionNames, action, &ActionName::action)->name;
}

Json ToJson(const DesiredUrl& url, const std::string& requestId) {
    Json json = {{"BlobName", url.blobName}};
    // Optional members are left out when empty or 0, while MetaData is sent even as an empty
    // object.
    if (!url.blobId.empty()) json["BlobId"] = url.blobId;
    if (!url.subjectId.empty()) json["SubjectId"] = url.subjectId;
    if (url.playerId != 0) json["PlayerId"] = url.playerId;
    json["Action"] = NameOf(url.action);
    json["UrlRequestId"] = requestId;
    json["MetaData"] = Json::object();
    for (const auto& [key, value] : url.metadata) json["MetaData"][key] = value;
    return json;
}

GetSignedUrlResult Failure(std::int32_t errorCode) { return {{.errorCode = errorCode}}; }

// Puts the addresses into the order of the request ids.
GetSignedUrlResult ParseResponse(const ServiceReply& reply, const std::vector<std::string>& requestIds) {
    const auto urls = reply.content.find("Urls");
    if (urls == reply.content.end()) {
        log.Error("No urls returned");
        return Failure(StorageErrorCodes::MissingSignedUrl);
    }
    if (!urls->is_object()) {
        log.Error("Failed to parse response, the urls are no object");
        return Failure(StorageErrorCodes::ResponseParseError);
    }

    // One slot for each wish, filled by request id. If ids a and b were sent and the reply lists b
    // first, b still lands in slot 1 and a in slot 0.
    std::vector<std::optional<StorageUrl>> answers(requestIds.size());
    // Walking a JSON object yields its values; the keys play no part, as each record names its own
    // request id.
    for (const Json& record : *urls) {
        std::optional<StorageUrl> url = ParseStorageUrl(record, true);
        if (!url) {
            log.Error("Failed to parse storage url");
            return Failure(StorageErrorCodes::ResponseParseError);
        }
        const auto requestId = std::ranges::find(requestIds, url->urlRequestId);
        if (requestId == requestIds.end()) {
            log.Error("Unknown url in response ", url->urlRequestId, " - ", url->blobName, " - ",
                      NameOf(url->action));
            return Failure(StorageErrorCodes::UnknownSignedUrlInResponse);
        }
        answers[requestId - requestIds.begin()] = std::move(url);
    }

    // Empty slots are counted rather than records, so a repeated id can't hide a gap: for a, b and
    // c, the records a, a and c leave one missing.
    const auto missing = std::ranges::count(answers, false, &std::optional<StorageUrl>::has_value);
    if (missing > 0) {
        log.Error("Missing one or more signed urls. Requested ", answers.size(), " but only got ",
                  answers.size() - missing);
        return Failure(StorageErrorCodes::MissingSignedUrl);
    }
    // The reply's own success and code are taken over. If it reports a failure, the addresses are
    // dropped even when all of them arrived.
    GetSignedUrlResult result{reply};
    if (result.successful)
        for (auto& answer : answers) result.storageUrls.push_back(std::move(*answer));
    return result;
}

}

QCoro::Task<GetSignedUrlResult> GetSignedUrls(ServiceSession session, std::vector<DesiredUrl> urls) {
    std::vector<std::string> requestIds;
    Json requests = Json::array();
    for (const DesiredUrl& url : urls) {
        // The ids are collected in the order of the wishes, and ParseResponse relies on their
        // positions.
        requestIds.push_back(NewGuid());
        requests.push_back(ToJson(url, requestIds.back()));
    }
    ServiceCommand command{.service = "Storage", .action = "GenerateSignedUrl", .body = session.BaseArgs()};
    command.body["DeviceModel"] = Device::Current().model;
    command.body["RequestedUrls"] = std::move(requests);

    const ServiceReply reply = co_await PostCommand(std::move(command));
    // Without any content there is nothing to parse, and the code of the reply is kept instead of
    // MissingSignedUrl.
    if (reply.content.is_null()) co_return Failure(reply.errorCode);
    GetSignedUrlResult result = ParseResponse(reply, requestIds);
    // Read from the reply and not from the result, since ParseResponse puts in its own code when
    // the addresses are lacking. SaveStateManager decides by this flag whether to renew the
    // session.
    result.hasSessionEnded = reply.errorCode == StorageErrorCodes::InvalidUserSessionToken ||
                             reply.errorCode == StorageErrorCodes::ExpiredUserSessionToken;
    co_return result;
}

std::optional<StorageUrl> ParseStorageUrl(const Json& record, bool requireRequestId) {
    if (!record.is_object()) return {};
    // Logs the objection and gives the nullopt to return, so that a refusal fits on one line.
    const auto refuse = [](const auto&... objection) {
        log.Error(objection...);
        return std::nullopt;
    };
    const std::string actionName = SafeGetString(record, "Action");
    const auto action = std::ranges::find(ActionNames, actionName, &ActionName::name);
    if (action == std::end(ActionNames)) return refuse("Unknown action ", actionName);

    StorageUrl url{.action = action->action,
                   .blobName = SafeGetString(record, "BlobName"),
                   .blobId = SafeGetString(record, "BlobId"),
                   .subjectId = SafeGetString(record, "SubjectId"),
                   .fullUrl = SafeGetString(record, "FullUrl"),
                   .urlRequestId = SafeGetString(record, "UrlRequestId")};
    // The id matters only where answers must be matched to wishes; without that need the record
    // may lack it.
    if (requireRequestId && url.urlRequestId.empty()) return refuse("Unset url request id");
    if (url.fullUrl.empty()) return refuse("Unset full url");
    if (url.blobName.empty()) return refuse("Unset blob name");

    const std::int64_t expiresOn = SafeGetLong(record, "ExpiresOn");
    // An address needs a real expiry time, because SaveStateManager compares it with the game time
    // before each use.
    if (expiresOn <= 0) return refuse("Url had a bad expiry time on it");
    url.expiresOn = DateTime::FromUnixSeconds(expiresOn);

    // Metadata is optional, and values other than strings are skipped without refusing the record.
    if (const Json* metadata = SafeGetDict(record, "MetaData"))
        for (const auto& [key, value] : metadata->items())
            if (value.is_string()) url.metaData.emplace_back(key, value);
    return url;
}

}
