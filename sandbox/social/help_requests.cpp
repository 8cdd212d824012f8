/*
 * Lets players ask their team for help and rewards both sides, within limits for each day.
 * CreateRequest stores a row in help_requests, ClickRequest adds the helper's row to helps, and
 * ClaimRequest marks that row for the asker. Describe joins the two tables into the form that
 * clients see, and TellTeam pushes it to the other members. Nothing is paid out here: the replies
 * carry a reward and a signature over it. LetBotsHelp writes the same kind of rows for bots, dated
 * as if they had helped in the meantime.
 */
#include "sandbox/social/help_requests.h"

#include "common/files/hash.h"
#include "common/texts/text.h"
#include "runtime/configuration/settings.h"
#include "sandbox/chat/rooms.h"
#include "sandbox/core/router.h"
#include "sandbox/core/secret.h"
#include "sandbox/social/samples.h"

namespace Zedoza::Sandbox {

namespace {

constexpr const char* CoinRequest = "CoinRequest";
// Sign hashes this text as it stands and the client gets the same text, so the payload in a reply
// and the one that was signed must remain the same constant.
constexpr const char* AskerReward =
    R"({"Grants":[{"grantType":"ResourceGrant","grantSubjectId":49774,"grantAmount":100}]})";
constexpr const char* HelperReward =
    R"({"Grants":[{"grantType":"ResourceGrant","grantSubjectId":49774,"grantAmount":25}]})";

// The first two are enforced here and also told to the client by HelpLimits, so change them only
// here.
constexpr std::size_t RequestsPerDay = 3, HelpsPerDay = 20, HelpersPerRequest = 5;
constexpr std::int64_t OpenSeconds = 8 * HourSeconds;
constexpr std::int64_t ShownSeconds = 2 * WeekSeconds;  // help can be claimed for so long
constexpr std::int64_t BotPauseSeconds = 60;

// The window slides: it covers the last 24 hours, not the calendar day. The times themselves are
// returned because HelpState passes them on; for the limit only their number counts.
std::vector<std::int64_t> RecentSends(Call& call) {
    return call.db.Numbers("SELECT PostedOn FROM help_requests WHERE PlayerId = ? AND PostedOn >= ?",
                           call.caller, call.now - DaySeconds);
}

std::vector<std::int64_t> RecentClicks(Call& call) {
    return call.db.Numbers("SELECT ClickedOn FROM helps WHERE PlayerId = ? AND ClickedOn >= ?", call.caller,
                           call.now - DaySeconds);
}

// Null when there is none.
Json Describe(Database& db, const std::string& id) {
    Json request =
        db.Row("SELECT UniqueId, PlayerId, PostedOn, ExpiresOn FROM help_requests WHERE UniqueId = ?", id);
    if (request.is_null()) return request;
    // The helpers are listed by rowid, which is the order in which they were entered. Their number
    // is what ClickRequest and LetBotsHelp hold against HelpersPerRequest.
    request.update(
        {{"Type", CoinRequest},
         {"ClickerPayload", HelperReward},
         {"ReceiverPayload", AskerReward},
         {"ClickerMax", HelpersPerRequest},
         {"Clickers",
          db.Rows("SELECT PlayerId, ClickedOn, Claimed FROM helps WHERE UniqueId = ? ORDER BY rowid", id)}});
    return request;
}

// The game pays a reward only with this, and only once.
std::string Sign(const char* reward, const std::string& id, PlayerId asker, PlayerId helper) {
    // The request, the asker and the helper are part of the hashed text, so a signature fits one
    // help only. For request "ab" of player 7, helped by player 9, the text ends in "-ab-7-9".
    // Order and dashes are part of the format.
    return HashUtils::CreateMD5(
        Text(reward, "-", Settings::Current().helpIntegrityText, "-", id, "-", asker, "-", helper));
}

// Answers the request as it now stands.
Json TellTeam(Call& call, const std::string& id) {
    const Json request = Describe(call.db, id);
    // The team is the caller's present one. The caller is left out because the same request comes
    // back in the reply.
    for (const PlayerId member : MembersOf(call.db, TeamOf(call.db, call.caller)))
        if (member != call.caller) Rooms::PushUpdate(call, member, "TeamRequest", request.dump());
    return request;
}

Json CreateRequest(Call& call) {
    const TeamId team = TeamOf(call.db, call.caller);
    if (!team) return Failure(ErrorCode::NotAMember);
    // The new request is not stored yet, so with three in the last 24 hours the fourth is refused.
    if (call.body.String("RequestType") != CoinRequest || RecentSends(call).size() >= RequestsPerDay)
        return Failure(ErrorCode::Refused);
    const std::string id = NewSecret();
    call.db.Run("INSERT INTO help_requests VALUES (?, ?, ?, ?, ?)", id, team, call.caller, call.now,
                call.now + OpenSeconds);
    return Success({{"NewRequest", TellTeam(call, id)}});
}

// Who has helped already gets the same answer again.
Json ClickRequest(Call& call) {
    const std::string id = call.body.String("RequestId");
    // Counts 1 only if the request exists and the caller is now in the team that was asked. An
    // unknown id therefore ends here too, and Describe below has a request to find.
    if (!call.db.Number(R"(SELECT count(*) FROM help_requests JOIN team_members USING (TeamId)
                           WHERE UniqueId = ? AND team_members.PlayerId = ?)",
                        id, call.caller))
        return Failure(ErrorCode::NotAMember);

    Json request = Describe(call.db, id);
    // Has to be worked out before the INSERT, or the caller's own click would count against them.
    // With 19 clicks in the last day the twentieth passes; counted afterwards it would be 20
    // already and be refused.
    const bool isOpen = request["PlayerId"] != call.caller && request["ExpiresOn"] > call.now &&
                        request["Clickers"].size() < HelpersPerRequest &&
                        RecentClicks(call).size() < HelpsPerDay;
    // Yields 0 if the caller has helped with this request before. Then isOpen does not matter, so
    // a helper whose reply got lost can still fetch the signature after the request has closed or
    // filled up.
    if (call.db.Run("INSERT OR IGNORE INTO helps VALUES (?, ?, ?, FALSE)", id, call.caller, call.now)) {
        if (!isOpen) return Failure(ErrorCode::Refused);
        // Described anew, so that the reply and the team's update include this helper.
        request = TellTeam(call, id);
    }
    return Success({{"NewRequest", request},
                    {"ClickPayload", HelperReward},
                    {"Signature", Sign(HelperReward, id, request["PlayerId"], call.caller)}});
}

// A repeated claim gets the same answer.
Json ClaimRequest(Call& call) {
    const std::string id = call.body.String("RequestId");
    const PlayerId helper = call.body.LongNumber("ClickingPlayer");
    // Only the asker can claim, and only for a player who did help. The UPDATE does not ask
    // whether Claimed is set already, so a repetition matches the row again and succeeds. Neither
    // the expiry nor the team is tested.
    if (call.db.Number("SELECT PlayerId FROM help_requests WHERE UniqueId = ?", id) != call.caller ||
        !call.db.Run("UPDATE helps SET Claimed = TRUE WHERE UniqueId = ? AND PlayerId = ?", id, helper))
        return Failure(ErrorCode::Refused);
    return Success({{"Payload", AskerReward}, {"Signature", Sign(AskerReward, id, call.caller, helper)}});
}

}

Json HelpLimits() {
    return {{CoinRequest,
             {{"ReceiverLimitCount", RequestsPerDay},
              {"ReceiverLimitFreq", DaySeconds},
              {"ClickerLimitCount", HelpsPerDay},
              {"ClickerLimitFreq", DaySeconds}}}};
}

Json HelpState(Call& call) {
    Json state;
    state["RequestState"]["Types"][CoinRequest] = {{"RecentSends", RecentSends(call)},
                                                   {"RecentClicks", RecentClicks(call)}};
    return state;
}

// A lively team has a thousand. Of a teammate's closed ones the caller needs only those that they have helped
// with, since their reward may have got lost.
Json OutstandingRequests(Call& call, PlayerId member) {
    Json requests = Json::array();
    // ?2 is two weeks ago, ?3 the caller and ?4 eight hours ago. The caller's own requests are
    // listed for the full two weeks. One that a teammate posted nine hours ago appears only if the
    // caller has helped with it. The test is on PostedOn, so a request that was closed early
    // remains listed until its eight hours are over.
    for (const Json& row : call.db.Rows(
             R"(SELECT UniqueId FROM help_requests
                WHERE PlayerId = ?1 AND PostedOn > ?2 AND (PlayerId = ?3 OR PostedOn > ?4 OR EXISTS (
                    SELECT * FROM helps WHERE UniqueId = help_requests.UniqueId AND PlayerId = ?3))
                ORDER BY rowid)",
             member, call.now - ShownSeconds, call.caller, call.now - OpenSeconds))
        requests.push_back(Describe(call.db, row["UniqueId"]));
    return requests;
}

std::int64_t WeeklyHelps(Call& call, TeamId team) {
    // A help counts for the team that was asked, even if the helper or the asker has left it
    // since.
    return call.db.Number(
        "SELECT count(*) FROM helps JOIN help_requests USING (UniqueId) WHERE TeamId = ? AND ClickedOn > ?",
        team, call.now - WeekSeconds);
}

// Catches up on what bots would have done since each request was posted. It may run any number of
// times, as helps that are already entered are ignored.
void LetBotsHelp(Call& call) {
    const TeamId team = TeamOf(call.db, call.caller);
    std::vector<PlayerId> bots = MembersOf(call.db, team);
    std::erase_if(bots, std::not_fn(Samples::IsBot));
    for (const Json& request : OutstandingRequests(call, call.caller)) {
        // The caller may have changed teams since asking. The bots of the present team must not
        // help with a request to the former one.
        if (call.db.Number("SELECT TeamId FROM help_requests WHERE UniqueId = ?",
                           request["UniqueId"].get<std::string>()) != team)
            continue;  // another team was asked
        std::size_t helpers = request["Clickers"].size();
        // No help may be dated later than now or after the request has ended.
        const std::int64_t end = std::min(call.now, request["ExpiresOn"].get<std::int64_t>());
        std::int64_t time = request["PostedOn"];
        for (const PlayerId bot : bots) {
            // Each bot has its own minute, counted from PostedOn. With PostedOn 1000 and end 1150,
            // the first helps at 1060 and the second at 1120; the third would be at 1180, so the
            // loop stops. The time advances even for a bot that has helped before, which keeps the
            // later ones in their places. Human helpers count towards the five as well.
            if ((time += BotPauseSeconds) > end || helpers == HelpersPerRequest) break;
            // Adds 0 for a bot that is already entered, so nobody is counted twice.
            helpers += call.db.Run("INSERT OR IGNORE INTO helps VALUES (?, ?, ?, FALSE)",
                                   request["UniqueId"].get<std::string>(), bot, time);
        }
    }
}

// What was given already can be claimed in any other team.
void CloseHelpRequests(Call& call, PlayerId member) {
    // min leaves a request that has already ended with its earlier date. The rows in helps are
    // untouched, and ClaimRequest does not look at ExpiresOn.
    call.db.Run("UPDATE help_requests SET ExpiresOn = min(ExpiresOn, ?) WHERE PlayerId = ?", call.now,
                member);
}

void AddHelpRequests(Router& router) {
    // The primary key of helps allows a player one help for each request. The INSERT OR IGNORE in
    // ClickRequest and LetBotsHelp depends on it to recognise a repetition.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS help_requests (
            UniqueId TEXT PRIMARY KEY, TeamId INTEGER, PlayerId INTEGER, PostedOn INTEGER, ExpiresOn INTEGER);
        CREATE TABLE IF NOT EXISTS helps (
            UniqueId TEXT REFERENCES help_requests, PlayerId INTEGER, ClickedOn INTEGER, Claimed BOOLEAN,
            PRIMARY KEY (UniqueId, PlayerId)))");
    router.Add("/Social/Team", Access::Signed,
               {{"CreateRequest", CreateRequest, Once},
                {"ClickRequest", ClickRequest},
                {"ClaimRequest", ClaimRequest}});
}

}
