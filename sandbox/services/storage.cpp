// Keeps the players' blobs: saves, pictures, log files. Their bytes travel through signed addresses.

#include "sandbox/services/storage.h"

#include "common/files/hash.h"
#include "common/texts/text.h"
#include "sandbox/core/router.h"
#include "sandbox/core/secret.h"

namespace Zedoza::Sandbox {

namespace {

constexpr std::int64_t UrlSeconds = DaySeconds;
constexpr std::size_t MaxUrlsAtOnce = 32;
// 33,554,432 bytes, for all blobs of a player together.
constexpr std::int64_t MaxBytesOfPlayer = 32 << 20;
constexpr int KeptArchives = 7;  // of a player's save, one a day

// One wish that is malformed or not allowed fails the whole request, so the client gets addresses
// for all of its wishes or for none.
Json GenerateSignedUrl(Call& call) {
    const std::vector<Fields> wishes = call.body.Objects("RequestedUrls");
    if (wishes.size() > MaxUrlsAtOnce) return Failure(ErrorCode::UnreadableRequest);

    Json urls = Json::object();
    for (const Fields& wish : wishes) {
        const std::string use = wish.String("Action");
        if (use != "Get" && use != "Post") return Failure(ErrorCode::UnreadableRequest);
        const PlayerId named = wish.LongNumber("PlayerId");
        // Without a positive PlayerId the wish is for the caller's own blob.
        const BlobAddress blob{named > 0 ? named : call.caller, wish.String("BlobName"),
                               wish.String("BlobId"), wish.String("SubjectId")};
        // The one case in which a player may reach another's blob. Writing a picture stays with
        // its owner, as "Post" never counts as public.
        const bool isPublic = use == "Get" && blob.name == "ProfilePicture";
        if (blob.owner != call.caller && !isPublic) return Failure(ErrorCode::Refused);

        Json url = SignUrl(call, blob, use);
        url["UrlRequestId"] = wish.String("UrlRequestId");
        // The size before the insertion serves as the key, so the wishes are answered as "0", "1",
        // "2" in the order in which they came.
        urls.emplace(std::to_string(urls.size()), std::move(url));
    }
    return Success({{"Urls", urls}});
}

// Null when the key of the address opens nothing for this use.
Json OpenUrl(Call& call, const char* use) {
    // The use has to match as well, so a key for reading cannot write. Opening does not use the
    // key up: it works again until ExpiresOn.
    return call.db.Row("SELECT PlayerId, Blob FROM signed_urls WHERE Key = ? AND Use = ? AND ExpiresOn > ?",
                       call.Argument("key"), use, call.now);
}

Json FindBlob(Call& call, const Json& url) {
    return call.db.Row("SELECT Contents FROM blobs WHERE PlayerId = ? AND Blob = ?",
                       PlayerId(url["PlayerId"]), url["Blob"]);
}

// The quotes belong to an entity tag in HTTP. With them the result can be compared directly with
// the request's headers, so Read and Write must both take their tags from here.
std::string TagOf(const std::string& contents) {
    return Text('"', HashUtils::CreateMD5OfBytes(contents), '"');
}

// 403 is the client's sign that nothing was ever saved, so a key that opens nothing answers 401.
HttpReply Read(Call& call, const HttpRequest& request) {
    const Json url = OpenUrl(call, "Get");
    if (url.is_null()) return {.status = 401};
    const Json blob = FindBlob(call, url);
    if (blob.is_null()) return {.status = 403};
    const std::string tag = TagOf(blob["Contents"]);
    if (request.ifNoneMatch == tag) return {.status = 304, .entityTag = tag};
    return {.body = blob["Contents"], .entityTag = tag};
}

HttpReply Write(Call& call, const HttpRequest& request) {
    const Json url = OpenUrl(call, "Post");
    if (url.is_null()) return {.status = 401};
    if (call.site.behaviour.refusesWrites) return {.status = 503};

    const Json held = FindBlob(call, url);
    // With If-Match the client replaces only the contents it knows; if they have changed or are
    // gone, it gets 412. If-None-Match with "*" asks for the opposite, to write only where nothing
    // is held. Both must be settled before the REPLACE, which would destroy what they compare
    // with.
    const bool isAnother =
        !request.ifMatch.empty() && (held.is_null() || request.ifMatch != TagOf(held["Contents"]));
    if (isAnother || (request.ifNoneMatch == "*" && !held.is_null())) return {.status = 412};

    const PlayerId owner = url["PlayerId"];
    // REPLACE deletes the old row and inserts a new one with a higher rowid than the others, so a
    // blob that is written again counts as the newest in the pruning below.
    call.db.Run("REPLACE INTO blobs VALUES (?, ?, ?)", owner, url["Blob"], Bytes{request.body});
    // LIMIT -1 means no limit, so the inner query skips the seven newest archives and yields all
    // older ones. Of nine archives, the two with the lowest rowids go.
    call.db.Run(R"(DELETE FROM blobs WHERE rowid IN (
                       SELECT rowid FROM blobs WHERE PlayerId = ? AND Blob LIKE '%-Archive-%'
                       ORDER BY rowid DESC LIMIT -1 OFFSET ?))",
                owner, KeptArchives);
    // Summed after the write and the pruning, so that a replaced blob and dropped archives do not
    // count. A total of exactly the maximum is still accepted.
    const auto total = call.db.Number("SELECT sum(length(Contents)) FROM blobs WHERE PlayerId = ?", owner);
    return {.status = total > MaxBytesOfPlayer ? 413 : 200, .entityTag = TagOf(request.body)};
}

// The addresses have to go too: a "Post" key that is still valid could otherwise store a blob for
// the deleted player for up to a day.
void Forget(Call& call, Json&) {
    call.db.Run("DELETE FROM blobs WHERE PlayerId = ?", call.caller);
    call.db.Run("DELETE FROM signed_urls WHERE PlayerId = ?", call.caller);
}

}

// Does not check whether the caller may reach the blob. That must happen before, as in
// GenerateSignedUrl.
Json SignUrl(Call& call, const BlobAddress& blob, const std::string& use) {
    const std::string key = NewSecret();
    const std::int64_t expiresOn = call.now + UrlSeconds;
    // Only keeps the table small; OpenUrl tests the expiry itself.
    call.db.Run("DELETE FROM signed_urls WHERE ExpiresOn <= ?", call.now);
    // The list is stored as JSON text, and FindBlob looks the blob up by that same text. Another
    // order or a further element would make the blobs already stored impossible to find.
    call.db.Run("INSERT INTO signed_urls VALUES (?, ?, ?, ?, ?)", key, blob.owner,
                Json::array({blob.name, blob.id, blob.subject}), use, expiresOn);
    return {{"Action", use},
            {"BlobName", blob.name},
            {"BlobId", blob.id},
            {"SubjectId", blob.subject},
            {"FullUrl", "https://" + call.site.host + "/Blob?key=" + key},
            {"ExpiresOn", expiresOn}};
}

void AddStorage(Router& router) {
    // A blob is known by its owner and the list of its name, id and subject.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS blobs (
            PlayerId INTEGER, Blob JSON_TEXT, Contents BLOB, UNIQUE (PlayerId, Blob));
        CREATE TABLE IF NOT EXISTS signed_urls (
            Key TEXT PRIMARY KEY, PlayerId INTEGER, Blob JSON_TEXT, Use TEXT, ExpiresOn INTEGER))");
    router.Add("/Storage", Access::Session, {{"GenerateSignedUrl", GenerateSignedUrl}});
    router.AddResource("GET /Blob", Read);
    // An address signed for "Post" is used with the method PUT.
    router.AddResource("PUT /Blob", Write);
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
