// Links that players share, with a count of how often each was sent and clicked.
#include "sandbox/core/router.h"
#include "sandbox/core/secret.h"

namespace Zedoza::Sandbox {

namespace {

// Added to the creation time once, in Create. Clicks and sends leave ExpiresOn alone, so a popular
// link lives no longer than another.
constexpr std::int64_t LifeSeconds = 30 * DaySeconds;

// Create and Click both answer through this, so the reply shows what the table holds. An unknown
// id and an expired link get the same refusal, and a link is already expired in the second that
// ExpiresOn names.
Json Describe(Call& call, const std::string& id) {
    const Json link =
        call.db.Row(R"(SELECT AppId, CreatedByPlayer, CreatedOn, ExpiresOn, URL, UniqueID, IsAppLink
                                     FROM links WHERE UniqueID = ? AND ExpiresOn > ?)",
                    id, call.now);
    return link.is_null() ? Failure(ErrorCode::Refused) : Success({{"StructuredLink", link}});
}

Json Create(Call& call) {
    const std::string id = NewSecret(), url = call.body.String("URL");
    if (url.empty()) return Failure(ErrorCode::Refused);
    // The values go in by position and must follow the column order in AddLinks. The two zeros at
    // the end start Sends and Clicks.
    call.db.Run("INSERT INTO links VALUES (?, ?, ?, ?, ?, ?, ?, 0, 0)", id, call.body.Number("AppId"),
                call.caller, call.now, call.now + LifeSeconds, url, call.body.Flag("IsAppLink"));
    return Describe(call, id);
}

Json Click(Call& call) {
    const std::string id = call.body.String("UniqueId");
    // An unknown id changes no row here and is then refused by Describe.
    call.db.Run("UPDATE links SET Clicks = Clicks + 1 WHERE UniqueID = ?", id);
    return Describe(call, id);
}

Json LogSend(Call& call) {
    // The number of changed rows tells whether the link exists. ExpiresOn is not looked at, so a
    // send of an expired link still succeeds.
    const int found =
        call.db.Run("UPDATE links SET Sends = Sends + 1 WHERE UniqueID = ?", call.body.String("UniqueId"));
    return found ? Success() : Failure(ErrorCode::Refused);
}

}

void AddLinks(Router& router) {
    router.Db().Define(R"(CREATE TABLE IF NOT EXISTS links (
        UniqueID TEXT PRIMARY KEY, AppId INTEGER, CreatedByPlayer INTEGER, CreatedOn INTEGER, ExpiresOn INTEGER,
        URL TEXT, IsAppLink BOOLEAN, Sends INTEGER, Clicks INTEGER))");
    router.Add("/Links/Link", Access::Signed,
               {{"Create", Create, Once}, {"Click", Click, Once}, {"LogSend", LogSend, Once}});
}

}
