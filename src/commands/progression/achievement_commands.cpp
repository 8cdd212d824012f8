/*
 * Builds and executes the commands that change a player's achievements: their scores, claimed
 * tiers, notifications and the goals of achievement groups. Each Create fills a message and wraps
 * it as a PlayerCommand, and the matching ExecuteCommand later applies that message to the
 * player's record. Scores and tiers live in the achievement states, while a group state holds the
 * active goal, its refresh time and counters of past picks. Activating a group goal also runs the
 * claim code, to pay what is still open before the state starts anew.
 */
#include "commands/progression/achievement_commands.h"

#include "commands/pipeline/command_result.h"
#include "common/texts/text.h"
#include "content/templates/components.h"
#include "player/features/achievement_tiers.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace AchievementTiers;

namespace {

// Null, and an error line, for a template that is no achievement.
const schema::AchievementComponent* FindAchievement(const Player& player, std::int32_t etid) {
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    if (components.has_achievement()) return &components.achievement();
    Logger("Zedoza.Game.AchievementsManager").Error("There is no achievement with the etid ", etid);
    return nullptr;
}

schema::AchievementGroupState& SetGroupGoal(Player& player, std::int32_t groupEtid,
                                            std::int32_t achievementEtid, std::int32_t refreshTimestamp) {
    // The index operator creates the group's state on first use. The reference points into the
    // record, so a caller can go on changing the same group.
    schema::AchievementGroupState& group = (*player.Record().mutable_achievement_group_states())[groupEtid];
    group.set_active_achievement_etid(achievementEtid);
    *group.mutable_refresh_timestamp() = ToTimestamp(DateTime::FromUnixSeconds(refreshTimestamp));
    return group;
}

}

PlayerCommand CreateAchievementStateCommand::Create(std::int32_t achievementEtid) {
    schema::CreateAchievementStateCommand command;
    command.set_achievement_etid(achievementEtid);
    return PlayerCommand(command);
}

PlayerCommandResult CreateAchievementStateCommand::ExecuteCommand(
    const schema::CreateAchievementStateCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.CreateAchievementStateCommand").Info("Executing CreateAchievementState command.");
    // The returned state is not needed here; the call is made for the state that it leaves in the
    // record.
    GetOrCreateAchievementState(context.player, command.achievement_etid());
    return OK();
}

PlayerCommand ScoreAchievementCommand::Create(std::int32_t achievementEtid, std::int32_t score) {
    schema::ScoreAchievementCommand command;
    command.set_entity_template_id(achievementEtid);
    command.set_score(score);
    return PlayerCommand(command);
}

PlayerCommandResult ScoreAchievementCommand::ExecuteCommand(const schema::ScoreAchievementCommand& command,
                                                            const CommandContext& context) {
    Logger("Zedoza.Game.ScoreAchievementCommand").Info("Executing ScoreAchievement command.");
    const std::int32_t etid = command.entity_template_id();
    const schema::AchievementComponent* achievement = FindAchievement(context.player, etid);
    // An Error would restart the game, so an unknown achievement costs only the log line of
    // FindAchievement. Leaving here also keeps a state from being created for it.
    if (!achievement) return OK();

    schema::AchievementState& state = GetOrCreateAchievementState(context.player, etid);
    // Added in 64 bits, because 2,147,483,600 plus 100 is more than 32 bits can hold. Saturate
    // then fits the sum to the field.
    state.set_score(Saturate(std::int64_t{state.score()} + command.score()));
    // Set again at every score, so the reset moves along with the latest one. An offset of 0 asks
    // for Midnight(1), an offset of 2 for Midnight(3).
    if (achievement->has_end_of_day())
        *state.mutable_reset_at() =
            ToTimestamp(GameTime::Midnight(achievement->end_of_day().day_offset() + 1));

    schema::AchievementScoredModelEvent event;
    event.set_entity_template_id(etid);
    // Raised after the score and the reset time are stored, so the record already agrees with the
    // event.
    AchievementScoredModelEvent::Raise(context.player, event);
    return OK();
}

PlayerCommand ResetAchievementScoreCommand::Create(std::int32_t achievementEtid) {
    schema::ResetAchievementScoreCommand command;
    command.set_achievement_etid(achievementEtid);
    return PlayerCommand(command);
}

PlayerCommandResult ResetAchievementScoreCommand::ExecuteCommand(
    const schema::ResetAchievementScoreCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ResetAchievementScoreCommand").Info("Executing ResetAchievementScore command.");
    Player& player = context.player;
    const std::int32_t etid = command.achievement_etid();
    if (!FindAchievement(player, etid)) return OK();

    // With goals at 10, 20 and 50, a score of 34 falls back to 20. Below 10 there is no goal to
    // hold on to, reached is null and the score becomes 0.
    const auto* reached = GetValidTierGoal(player, etid, GetMaxClaimableTierIndex(player, etid));
    GetOrCreateAchievementState(player, etid).set_score(reached ? reached->score() : 0);

    schema::AchievementScoreResetModelEvent event;
    event.set_achievement_etid(etid);
    AchievementScoreResetModelEvent::Raise(player, event);
    return OK();
}

PlayerCommand AchievementNotificationSeenCommand::Create(std::int32_t achievementEtid) {
    schema::AchievementNotificationSeenCommand command;
    command.set_achievement_etid(achievementEtid);
    return PlayerCommand(command);
}

PlayerCommandResult AchievementNotificationSeenCommand::ExecuteCommand(
    const schema::AchievementNotificationSeenCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.AchievementNotificationSeenCommand")
        .Info("Executing AchievementNotificationSeen command.");
    const std::int32_t etid = command.achievement_etid();
    auto& states = *context.player.Record().mutable_achievement_states();
    // The index operator would add an empty state, so an achievement without one is left alone and
    // the answer is still OK.
    if (states.contains(etid))
        states[etid].set_notif_tier_index(GetMaxClaimableTierIndex(context.player, etid));
    return OK();
}

PlayerCommand ClaimAchievementTierRewardsCommand::Create(std::int32_t achievementEtid) {
    schema::ClaimAchievementTierRewardsCommand command;
    command.set_entity_template_id(achievementEtid);
    return PlayerCommand(command);
}

bool ClaimAchievementTierRewardsCommand::CanClaim(const Player& player, std::int32_t achievementEtid) {
    return IsTierClaimable(player, achievementEtid);
}

PlayerCommandResult ClaimAchievementTierRewardsCommand::ExecuteCommand(
    const schema::ClaimAchievementTierRewardsCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ClaimAchievementTierRewardsCommand")
        .Info("Executing ClaimAchievementTierRewards command.");
    Player& player = context.player;
    const std::int32_t etid = command.entity_template_id();
    // Read before anything is paid; the error texts, the goal and the new index all go by this
    // tier.
    const std::int32_t tier = GetAchievementState(player, etid).tier_index();
    // Checked before the goal is looked up, so that claiming past the last tier is told apart from
    // a tier whose goal is missing. Both errors leave before anything is granted, and the tier
    // stays as it was.
    if (IsComplete(player, etid))
        return Error(Text("Achievement tier index out of bounds, et:", player.GetEntityTemplateName(etid),
                          ", index:", tier, ", count:", GetTierCount(player, etid)));
    const schema::AchievementTierGoal* goal = GetCurrentTierGoal(player, etid);
    if (!goal)
        return Error(
            Text("Could not find a goal, et:", player.GetEntityTemplateName(etid), ", index:", tier));

    GrantResult granted = GrantManager::ProcessGrants(goal->rewards(), player, context.commandTime,
                                                      GrantContextType::Achievements);
    // One claim moves on by exactly one tier, from 0 to 1 for the first. Without this step the
    // same tier could be claimed again, and PayReachedTiers would not come to an end.
    GetOrCreateAchievementState(player, etid).set_tier_index(tier + 1);

    schema::AchievementTierClaimedModelEvent event;
    event.set_entity_template_id(etid);
    *event.mutable_rewards() = granted.allGrants;
    AchievementTierClaimedModelEvent::Raise(player, event);
    // The event took a copy of the grants above, so only now may they be moved into the result.
    return OKWithTierRewards(std::move(granted.allGrants));
}

void ClaimAchievementTierRewardsCommand::PayReachedTiers(std::int32_t achievementEtid,
                                                         const CommandContext& context) {
    // The executor is called directly rather than through the queue, so the payments belong to the
    // command that is running and share its time. Each claim advances the tier until CanClaim says
    // no. With tiers 0 and 1 reached and unclaimed, it runs twice. CanClaim must refuse whatever
    // ExecuteCommand answers with an error, since an error does not advance the tier.
    schema::ClaimAchievementTierRewardsCommand claim;
    claim.set_entity_template_id(achievementEtid);
    while (CanClaim(context.player, achievementEtid)) ExecuteCommand(claim, context);
}

PlayerCommand ActivateAchievementGroupCommand::Create(std::int32_t groupEtid, std::int32_t achievementEtid,
                                                      std::int32_t refreshTimestamp) {
    schema::ActivateAchievementGroupCommand command;
    command.set_achievement_group_etid(groupEtid);
    command.set_achievement_etid(achievementEtid);
    command.set_refresh_timestamp(refreshTimestamp);
    return PlayerCommand(command);
}

PlayerCommandResult ActivateAchievementGroupCommand::ExecuteCommand(
    const schema::ActivateAchievementGroupCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ActivateAchievementGroupCommand").Info("Executing ActivateAchievementGroup command.");
    const std::int32_t etid = command.achievement_etid();
    // Counts for each achievement of the group how many picks have passed since it was last
    // chosen. One that was never chosen has no entry.
    auto& picksSince =
        *SetGroupGoal(context.player, command.achievement_group_etid(), etid, command.refresh_timestamp())
             .mutable_last_seen_counter();
    // All entries grow first and the chosen one is zeroed afterwards; the other way round it would
    // end at 1. With counts of 2 for the chosen one and 0 for another, the result is 0 and 1.
    for (auto& [member, picks] : picksSince) ++picks;
    picksSince[etid] = 0;

    // Must come before the resets below, because the score and tier index that they wipe decide
    // what can still be claimed.
    ClaimAchievementTierRewardsCommand::PayReachedTiers(etid, context);
    // Creates the state if the achievement never had one, so a first activation starts from the
    // same values as a repeated one.
    schema::AchievementState& state = (*context.player.Record().mutable_achievement_states())[etid];
    state.set_score(0);
    state.set_tier_index(0);
    // Tiers count from 0, so -1 lies before the first and marks none as seen.
    state.set_notif_tier_index(-1);
    GroupAchievementActivatedModelEvent::Raise(context.player);
    return OK();
}

PlayerCommand ClearAchievementGroupCommand::Create(std::int32_t groupEtid, std::int32_t refreshTimestamp) {
    schema::ClearAchievementGroupCommand command;
    command.set_achievement_group_etid(groupEtid);
    command.set_refresh_timestamp(refreshTimestamp);
    return PlayerCommand(command);
}

PlayerCommandResult ClearAchievementGroupCommand::ExecuteCommand(
    const schema::ClearAchievementGroupCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ClearAchievementGroupCommand").Info("Executing ClearAchievementGroup command.");
    // An etid of 0 stands for no goal. The counters of past picks stay, so the next activation
    // goes on counting from them, and the achievement's own state is not touched.
    SetGroupGoal(context.player, command.achievement_group_etid(), 0, command.refresh_timestamp());
    GroupAchievementClearedModelEvent::Raise(context.player);
    return OK();
}

}
