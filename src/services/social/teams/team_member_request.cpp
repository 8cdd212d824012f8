/*
 * Turns the service's records of a request for help, and of the players who answered it, into
 * checked objects. Parsing is all or nothing: one missing field, one bad clicker or one unreadable
 * payload refuses the whole request. TeamMemberRequest::Parse checks its plain fields first, then
 * collects the clickers, and reads the grants last. It needs Game::GameState::Player to be set by
 * then, as it dereferences it.
 */
#include "services/social/teams/team_member_request.h"

#include <algorithm>

#include "content/grants/parse_utils.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Services.Social.TeamMemberRequest");

std::optional<RequestClicker> RequestClicker::Parse(const Json& record) {
    const RequestClicker read{.playerId = SafeGetLong(record, "PlayerId"),
                              .clickedOn = SafeGetLong(record, "ClickedOn"),
                              .metaData = SafeGetString(record, "MetaData"),
                              .isClaimed = SafeGetBool(record, "Claimed")};
    // Negative numbers are refused as missing, while 0 passes. The metadata and the claimed flag
    // are taken as they come.
    if (read.playerId < 0) return Refuse(log, "Failed to parse request clicker, no player id was provided");
    if (read.clickedOn < 0)
        return Refuse(log, "Failed to parse request clicker, no clicked on date was provided");
    return read;
}

// Null when nothing is.
static const char* FindMissing(const TeamMemberRequest& request) {
    // Only the first gap is reported. A clicker limit of 0 is refused, 1 is the least that passes.
    if (request.uniqueId.empty()) return "no unique id was provided";
    if (request.playerId < 0) return "player id was not provided";
    if (request.postedOn < 0) return "posted on time was not provided";
    if (request.expiresOn < 0) return "expires on time was not provided";
    if (request.type.empty()) return "no type was provided";
    if (request.clickersMax < 1) return "no clicker max was provided";
    return nullptr;
}

std::optional<TeamMemberRequest> TeamMemberRequest::Parse(const Json& record) {
    // Designated initializers must follow the order in which the struct declares its fields.
    TeamMemberRequest read{.uniqueId = SafeGetString(record, "UniqueId"),
                           .type = SafeGetString(record, "Type"),
                           .playerId = SafeGetLong(record, "PlayerId"),
                           .postedOn = SafeGetLong(record, "PostedOn"),
                           .expiresOn = SafeGetLong(record, "ExpiresOn"),
                           .gameSpecificMetaData = SafeGetString(record, "GameSpecificMetaData"),
                           .gameSpecificUserData = SafeGetString(record, "GameSpecificUserData"),
                           .clickerPayload = SafeGetString(record, "ClickerPayload"),
                           .receiverPayload = SafeGetString(record, "ReceiverPayload"),
                           .clickersMax = SafeGetInt(record, "ClickerMax")};
    if (const char* missing = FindMissing(read))
        return Refuse(log, "Failed to parse team member request, ", missing);

    const Json* clickers = SafeGetList(record, "Clickers");
    // An empty list is fine, a missing one is not.
    if (!clickers)
        return Refuse(log, "Failed to parse team member requests - clickers structure was not provided");
    for (const Json& item : *clickers) {
        if (!item.is_object())
            return Refuse(log, "Failed to parse team member request - clicker was not an object");
        const auto clicker = RequestClicker::Parse(item);
        // RequestClicker::Parse has already given the reason.
        if (!clicker) return {};
        // Keeps one entry for each player: records for players 7, 9 and 7 leave two entries, with
        // 7 still first but holding the data of its later record.
        if (RequestClicker* earlier = read.GetClicker(clicker->playerId)) *earlier = *clicker;
        else read.clickers.push_back(*clicker);
    }

    // The grants are kept next to the payload text they were read from.
    auto clickerGrants = Game::ParseUtils::ParseGrantList(read.clickerPayload, *Game::GameState::Player);
    if (!clickerGrants) return Refuse(log, "Failed to parse clicker payload");
    auto receiverGrants = Game::ParseUtils::ParseGrantList(read.receiverPayload, *Game::GameState::Player);
    if (!receiverGrants) return Refuse(log, "Failed to parse receiver payload");
    read.clickerGrants = std::move(*clickerGrants);
    read.receiverGrants = std::move(*receiverGrants);
    return read;
}

// The pointer leads into the clickers vector, so adding a clicker can invalidate it.
const RequestClicker* TeamMemberRequest::GetClicker(std::int64_t clickingPlayerId) const {
    const auto found = std::ranges::find(clickers, clickingPlayerId, &RequestClicker::playerId);
    return found == clickers.end() ? nullptr : &*found;
}

RequestClicker* TeamMemberRequest::GetClicker(std::int64_t clickingPlayerId) {
    // as_const picks the const overload; without it this would call itself forever. Casting const
    // away is allowed because this overload runs only on a non-const object.
    return const_cast<RequestClicker*>(std::as_const(*this).GetClicker(clickingPlayerId));
}

}
