/*
 * Reads league records from JSON into structs and writes the configuration side back under the
 * same keys. LeagueConfiguration::Parse drives the tier and scoring action parsers, and a refusal
 * in one of them refuses the whole configuration, so a caller gets either a complete ladder or
 * nothing. LeagueReward is read on its own, for one player, and is more lenient: it can come back
 * without a leaderboard or a reward. Writing needs no checks and nests the same way as reading.
 */
#include "services/social/leagues/league_records.h"

#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

std::optional<LeagueTier> LeagueTier::Parse(const Json& record) {
    // The shared prefix lives here, so each check below gives only its own objection. The logger
    // is built when a record is refused, not on every parse.
    const auto refuse = [](std::string_view objection) {
        return Refuse(Logger("Zedoza.Services.Social.LeagueTier"), "Failed to parse league tier, ",
                      objection);
    };
    LeagueTier read{.id = SafeGetString(record, "Id"),
                    .promotionCount = SafeGetInt(record, "PromotionCount"),
                    .stayCount = SafeGetInt(record, "StayCount"),
                    .demotionCount = SafeGetInt(record, "DemotionCount"),
                    .bonusRewardPercentage = SafeGetFloat(record, "BonusRewardPercentage"),
                    .tintColor = SafeGetString(record, "TintColor")};
    if (read.id.empty()) return refuse("no tier ID was provided");
    // Only the sum has to be positive, so a tier may lack one kind of movement: 0 promoted, 20
    // staying and 5 demoted make 25 and pass, while 0, 0 and 0 are refused. TotalSize adds in 64
    // bits, so three large counts can't wrap around.
    if (read.TotalSize() < 1) return refuse("zero movement");
    // Rewards are mandatory for a tier. The pointer has to be tested before it is dereferenced for
    // the structure's parser.
    const Json* rewards = SafeGetDict(record, "Rewards");
    if (!rewards) return refuse("no rewards structure present");
    auto structure = EventRewardStructure::Parse(*rewards);
    if (!structure) return refuse("reward structure failed to parse");
    read.rewardStructure = std::move(*structure);
    return read;
}

// Writes the seven keys that Parse reads. Rename a key in both places, or a written tier won't
// read back.
Json LeagueTier::ToJsonDictionary() const {
    return {{"StayCount", stayCount},
            {"PromotionCount", promotionCount},
            {"DemotionCount", demotionCount},
            {"Id", id},
            {"BonusRewardPercentage", bonusRewardPercentage},
            {"TintColor", tintColor},
            {"Rewards", rewardStructure.ToJsonDictionary()}};
}

std::optional<LeagueScoringAction> LeagueScoringAction::Parse(const Json& record) {
    const Logger log("Zedoza.Services.Social.LeagueScoringAction");
    LeagueScoringAction read{.scoringName = SafeGetString(record, "ScoringName"),
                             .scoringAmount = SafeGetInt(record, "ScoringAmount"),
                             .iconName = SafeGetString(record, "IconName"),
                             .hideInActionList = SafeGetBool(record, "HideInActionList")};
    // Only the name and the score decide whether an action is usable. The icon name and the hide
    // flag are taken as they come, so an action without an icon still counts.
    if (read.scoringName.empty())
        return Refuse(log, "Failed to parse league scoring action, no name present");
    if (read.scoringAmount < 1) return Refuse(log, "Failed to parse league scoring action, no score was set");
    return read;
}

Json LeagueScoringAction::ToJsonDictionary() const {
    return {{"ScoringName", scoringName},
            {"ScoringAmount", scoringAmount},
            {"IconName", iconName},
            {"HideInActionList", hideInActionList}};
}

std::optional<LeagueConfiguration> LeagueConfiguration::Parse(const Json& record) {
    const auto refuse = [](std::string_view objection) {
        return Refuse(Logger("Zedoza.Services.Social.LeagueConfiguration"),
                      "Failed to parse league configuration, ", objection);
    };
    LeagueConfiguration read{.enabled = SafeGetBool(record, "Enabled"),
                             .recurSeconds = SafeGetLong(record, "RecurSeconds"),
                             .recurBaseTime = SafeGetLong(record, "RecurBaseTime")};
    // Both times must be at least 1, so a season has a length and a start after the Unix epoch.
    // Enabled isn't tested: a configuration that is switched off still parses.
    if (read.recurSeconds < 1) return refuse("no recur seconds");
    if (read.recurBaseTime < 1) return refuse("no recur base");

    // Tiers are appended in the order of the list, which is what makes the first one the lowest.
    // Nothing here sorts them.
    for (const Json& item : ListAt(record, "Tiers")) {
        if (!item.is_object()) return refuse("non dictionary tier");
        auto tier = LeagueTier::Parse(item);
        // One bad tier discards the rest: with five in the list and the third refused, the caller
        // gets no configuration rather than a ladder with a missing step.
        if (!tier) return refuse("league tier failed to parse");
        read.tiers.push_back(std::move(*tier));
    }
    // The loop accepts a list with nothing in it, so emptiness has to be caught afterwards.
    if (read.tiers.empty()) return refuse("empty or no tiers");

    // Actions follow the same rule as tiers: each must be an object and must parse, and at least
    // one must be left at the end.
    for (const Json& item : ListAt(record, "Actions")) {
        if (!item.is_object()) return refuse("scoring action wasn't a dictionary");
        auto action = LeagueScoringAction::Parse(item);
        if (!action) return refuse("scoring action couldn't be parsed");
        read.scoringActions.push_back(std::move(*action));
    }
    if (read.scoringActions.empty()) return refuse("empty or no actions");
    return read;
}

Json LeagueConfiguration::ToJsonDictionary() const {
    return {{"Enabled", enabled},
            {"RecurSeconds", recurSeconds},
            {"RecurBaseTime", recurBaseTime},
            {"Tiers", WriteEach(tiers)},
            {"Actions", WriteEach(scoringActions)}};
}

// The player's ID serves only to load the final leaderboard. Promotion, demotion and position are
// taken as sent and aren't compared with each other.
std::optional<LeagueReward> LeagueReward::Parse(std::int64_t owningPlayer, const Json& record) {
    const Logger log("Zedoza.Services.Social.LeagueReward");
    LeagueReward read{.season = SafeGetInt(record, "Season"),
                      .claimed = SafeGetBool(record, "Claimed"),
                      .position = SafeGetInt(record, "Position"),
                      .completedLeague = SafeGetString(record, "CompletedLeague"),
                      .newLeague = SafeGetString(record, "NewLeague"),
                      .didPromote = SafeGetBool(record, "DidPromote"),
                      .didDemote = SafeGetBool(record, "DidDemote"),
                      .note = SafeGetString(record, "Note")};
    const Json* board = SafeGetDict(record, "FinalLeaderboard");
    // The order of the conditions matters: the leaderboard is created in place only once the
    // record is present and readable, so otherwise the optional stays empty. A failed load is
    // logged, and the reward is still returned.
    if (board && EventLeaderboard::IsReadable(*board, log) &&
        !read.finalLeaderboard.emplace().Load(*board, owningPlayer))
        log.Error("Failed to parse league leaderboard in rewards");

    // A missing tier means that the season brought no reward, and the record stands. A tier that
    // is present but can't be parsed refuses the whole record.
    if (const Json* tier = SafeGetDict(record, "RewardTier")) {
        read.reward = EventRewardTier::Parse(0, *tier);
        if (!read.reward) return Refuse(log, "Failed to parse a league reward");
    }
    return read;
}

}
