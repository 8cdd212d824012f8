/*
 * Counts and records when a player asked for help and gave it, separately for each type of
 * request, and reads these times from the service's JSON. The times are kept as they come, so
 * counting goes through the whole list and needs no order.
 */
#include "services/social/profiles/team_member_state.h"

#include <algorithm>

#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static std::int32_t CountSince(const std::vector<std::int64_t>& times, std::int64_t since) {
    // For times 100, 200 and 300, since 200 gives 2.
    return static_cast<std::int32_t>(std::ranges::count_if(times, [&](auto time) { return time >= since; }));
}

std::int32_t TeamMemberRequestState::CountSendsSince(const std::string& requestType,
                                                     std::int64_t since) const {
    // Uses find, since operator[] would add an empty entry for a type that was merely asked about.
    const auto state = stateByType.find(requestType);
    return state == stateByType.end() ? 0 : CountSince(state->second.recentSends, since);
}

std::int32_t TeamMemberRequestState::CountClicksSince(const std::string& requestType,
                                                      std::int64_t since) const {
    const auto state = stateByType.find(requestType);
    return state == stateByType.end() ? 0 : CountSince(state->second.recentClicks, since);
}

void TeamMemberRequestState::RecordSend(const std::string& requestType, std::int64_t time) {
    // The first send of a type creates its entry, with no clicks yet.
    stateByType[requestType].recentSends.push_back(time);
}

void TeamMemberRequestState::RecordClick(const std::string& requestType, std::int64_t time) {
    stateByType[requestType].recentClicks.push_back(time);
}

TeamMemberState TeamMemberState::Parse(const Json& state) {
    TeamMemberState read;
    for (const auto& [requestType, times] : ObjectAt(ObjectAt(state, "RequestState"), "Types").items()) {
        // One malformed type is skipped and the others are still read.
        if (!times.is_object()) continue;
        read.requestState.stateByType[requestType] = {SafeGetPidList(times, "RecentSends"),
                                                      SafeGetPidList(times, "RecentClicks")};
    }
    return read;
}

}
