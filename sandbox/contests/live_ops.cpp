// The operator's timed effects: each weekend a won match counts twice in the league.

#include "sandbox/contests/standings.h"
#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

// The effect covers a round's last two days, Saturday and Sunday in UTC: for round 1, from 18
// November 2023 until midnight as the 20th begins.
static Json Weekend(std::int64_t round) {
    constexpr Weekly weeks;
    const Json effect = {
        {"EffectType", "LeaguePointsModifier"},
        {"LeaguePointModifier", {{"Multiplier", 2}, {"Actions", Json::array({"WinMatch"})}}}};
    return {{"UniqueId", round},
            {"StartsOn", weeks.EndOf(round) - 2 * DaySeconds},
            {"EndsOn", weeks.EndOf(round)},
            {"TemplateName", "DoubleWinsWeekend"},
            {"Configuration", {{"Effects", Json::array({effect})}}}};
}

static void AddToInit(Call& call, Json& reply) {
    // A clock far enough before round 1 gives 0 or less; it gets the first weekend instead.
    const std::int64_t round = std::max<std::int64_t>(Weekly().RoundAt(call.now), 1);
    Json schedule = Json::array({Weekend(round), Weekend(round + 1)});
    // The site's own events come after the two weekends and don't replace them.
    for (const Json& more : ParseJson(call.site.behaviour.liveOps)) schedule.push_back(more);
    reply["LiveOpsInit"]["Catalog"]["LiveOpsEvents"] = std::move(schedule);
}

void AddLiveOps(Router& router) { router.Extend("/Social/Init", AddToInit); }

}
