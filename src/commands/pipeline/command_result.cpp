/*
 * Wraps grants in a successful result, under a field that tells generic grants, league rewards and
 * tier rewards apart, and unwraps them again whichever of these was used.
 */
#include "commands/pipeline/command_result.h"

#include "schema/commands/player_command.pb.h"

namespace Zedoza::Game {

PlayerCommandResult OKWithGrants(GrantList grants) {
    PlayerCommandResult result = OK();
    *result->mutable_generic_grants_command_result()->mutable_grants() = std::move(grants);
    return result;
}

PlayerCommandResult OKWithLeagueRewards(GrantList grants) {
    PlayerCommandResult result = OK();
    *result->mutable_claim_league_rewards_result()->mutable_grants() = std::move(grants);
    return result;
}

PlayerCommandResult OKWithTierRewards(GrantList grants) {
    PlayerCommandResult result = OK();
    *result->mutable_claim_achievement_tier_rewards_result()->mutable_grants() = std::move(grants);
    return result;
}

bool Succeeded(const PlayerCommandResult& result) { return result->successful(); }

GrantList GetGrants(const PlayerCommandResult& result) {
    if (result->has_claim_league_rewards_result()) return result->claim_league_rewards_result().grants();
    if (result->has_claim_achievement_tier_rewards_result())
        return result->claim_achievement_tier_rewards_result().grants();
    // Needs no check of its own: protobuf answers an unset message field with its default, whose
    // list is empty, so a plain OK yields no grants.
    return result->generic_grants_command_result().grants();
}

}
