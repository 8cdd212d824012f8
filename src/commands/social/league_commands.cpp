/*
 * Runs the league booster and pays the rewards of a league season. For the booster, CanActivate
 * and ExecuteCommand share CheckBooster, so a button and the command apply the same rules, and the
 * command then charges the player and overwrites the one booster state in the record. For a
 * season, the entry in the player's league rewards is both the mark that it was paid and the
 * source of the answer, so a repeated claim gets the same resources without a second payment.
 */
#include "commands/social/league_commands.h"

#include <chrono>

#include "commands/pipeline/command_result.h"
#include "commands/pipeline/receipts.h"
#include "common/texts/text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// A watched video counts only for a tier that accepts one. For other tiers the coin price stands,
// even if the command says that a video was watched.
bool IsPaidByVideo(const schema::LeagueBooster& tier, bool didWatchVideo) {
    return tier.can_activate_rv() && didWatchVideo;
}

// An empty Refusal means that the booster can start, otherwise it holds the reason as text. The
// has_ checks come before the parts they guard are read, since protobuf answers an unset part with
// defaults rather than an error.
Refusal CheckBooster(const Player& player, bool didWatchVideo, DateTime time) {
    const auto refuse = [](const auto&... reason) {
        return Text("cannot activate league booster", reason...);
    };
    const schema::ComponentSet& components = ComponentsOf(player, KnownETs::FeatureLeaguesBooster);
    if (!components.has_feature()) return refuse(", not a feature");
    if (!RequirementManager::CheckUnlock(GetRequirements(components.feature()), player, time))
        return refuse(", feature not unlocked");
    if (!components.has_league_booster()) return refuse(", no tuning");

    const auto& tiers = components.league_booster().tiers();
    const std::int32_t index = ActivateLeagueBoosterCommand::GetNextTierIndex(player, time);
    // While the top tier runs there is nothing to move up to: with three tiers and index 2 active,
    // the next index is 3, which is refused. Once that tier expires the index is 0 again.
    if (index < 0 || index >= tiers.size())
        return refuse(", tier out of bounds index:", index, " for count:", tiers.size());
    // Coins are compared only when no video pays, and a balance equal to the cost is enough.
    if (!IsPaidByVideo(tiers[index], didWatchVideo) && player.GetCoins(time) < tiers[index].coin_cost())
        return refuse(" tier ", index, " not enough coins");
    return {};
}

}

PlayerCommand ActivateLeagueBoosterCommand::Create(bool didWatchVideo) {
    schema::ActivateLeagueBoosterCommand command;
    command.set_did_w2e(didWatchVideo);
    return PlayerCommand(command);
}

bool ActivateLeagueBoosterCommand::CanActivate(const Player& player, bool didWatchVideo) {
    // This asks about the present moment, whereas execution uses the command's own time. The
    // answer can differ if a tier expires in between.
    return !CheckBooster(player, didWatchVideo, GameTime::Now());
}

PlayerCommandResult ActivateLeagueBoosterCommand::ExecuteCommand(
    const schema::ActivateLeagueBoosterCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const DateTime time = context.commandTime;
    if (const Refusal refusal = CheckBooster(player, command.did_w2e(), time)) return Error(*refusal);

    // Read before the state below is written, because the new tier and expiration would change the
    // answer. The time is the one that CheckBooster used, so the index is known to be in range.
    const std::int32_t index = GetNextTierIndex(player, time);
    const schema::LeagueBooster& tier =
        ComponentsOf(player, KnownETs::FeatureLeaguesBooster).league_booster().tiers(index);
    if (!IsPaidByVideo(tier, command.did_w2e()))
        player.GrantResource(KnownETs::Coins, -tier.coin_cost(), time, GrantContextType::LeagueBooster);

    // The new tier replaces the running one, and its full duration counts from the command's time.
    // Time left on the previous tier is not added.
    schema::LeagueBoosterState& booster = *player.Record().mutable_league_booster();
    booster.set_active_tier_index(index);
    booster.set_multiplier_percent(tier.multiplier_percent());
    *booster.mutable_expiration() = ToTimestamp(time + std::chrono::seconds(tier.duration_seconds()));
    return OK();
}

std::int32_t ActivateLeagueBoosterCommand::GetNextTierIndex(const Player& player, DateTime time) {
    const schema::LeagueBoosterState& booster = player.Record().league_booster();
    // A booster that expires exactly at the given time is already over. With tier 0 still running
    // the answer is 1. No upper bound is applied here, so callers must compare the result with the
    // number of tiers.
    return ToDateTime(booster.expiration()) > time ? booster.active_tier_index() + 1 : 0;
}

PlayerCommand ClaimLeagueRewardsCommand::Create(std::int32_t seasonId, std::int32_t position,
                                                std::string note, const GrantList& grants) {
    schema::ClaimLeagueRewardsCommand command;
    command.set_season(seasonId);
    command.set_position(position);
    command.set_note(std::move(note));
    *command.mutable_grants() = grants;
    return PlayerCommand(command);
}

bool ClaimLeagueRewardsCommand::CanClaim(const Player& player, std::int32_t seasonId) {
    return !player.Record().league_rewards().contains(seasonId);
}

PlayerCommandResult ClaimLeagueRewardsCommand::ExecuteCommand(
    const schema::ClaimLeagueRewardsCommand& command, const CommandContext& context) {
    Player& player = context.player;
    if (CanClaim(player, command.season())) {
        const GrantResult granted = Receipts::Pay(command, context, GrantContextType::League);
        // Indexing creates the season's entry, and its mere presence is what makes CanClaim false
        // from then on.
        schema::ClaimedLeagueReward& claimed = (*player.Record().mutable_league_rewards())[command.season()];
        claimed.set_season(command.season());
        claimed.set_position(command.position());
        claimed.set_note(command.note());
        *claimed.mutable_resource_grants() = granted.FlattenedResourceGrants();
    }
    // The entry exists on both paths: either it was there already, or the branch above has just
    // added it. A lookup with at would fail on a missing season.
    return OKWithLeagueRewards(player.Record().league_rewards().at(command.season()).resource_grants());
}

}
