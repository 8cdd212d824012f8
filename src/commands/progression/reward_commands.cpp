/*
 * Builds and executes the commands that hand out rewards for level-ups, daily bonuses, single-time
 * rewards and subscriptions. A sender can first ask the matching CanAcknowledge or CanClaim, which
 * goes by the current time where time matters, while the executor judges by the time of the
 * command. Two private checks serve both sides, so the question and the execution follow the same
 * rules. Rewards are paid through GrantManager or DailyBonusManager, and the record then keeps
 * what was seen or claimed.
 */
#include "commands/progression/reward_commands.h"

#include "commands/pipeline/command_result.h"
#include "common/texts/text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/features/daily_bonus_manager.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "player/rules/subscriptions.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// An empty Refusal means yes; otherwise it holds the text for the error. A seen level of 3 with an
// actual level of 4 passes, while 4 and 4 is refused, as nothing new is left to see.
Refusal CheckLevelUp(const Player& player, std::int32_t etid) {
    if (!ComponentsOf(player, etid).has_level_config()) return Text("no level config for etid ", etid);
    const auto state = player.Record().level_state().find(etid);
    if (state == player.Record().level_state().end()) return Text("no level state for etid ", etid);
    if (state->second.seen_level_index() >= state->second.level_index())
        return Text("seen level index must be less than actual level index to acknowledge level up for etid ",
                    etid);
    return {};
}

// Does not look at whether the reward was claimed before. The callers treat that case differently,
// so each asks for it separately.
Refusal CheckSingleTimeReward(const Player& player, std::int32_t etid, DateTime time) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(etid);
    // Tested before the components are read, since an unknown etid gives a null template.
    if (!et) return Text("Unknown entity template - ", etid);
    if (!et->components().has_single_time_grant())
        return Text("Entity template didn't have a single time grant attached to it ", etid);
    if (!RequirementManager::CheckVisibleAndUnlocked(
            &et->components().single_time_grant().claim_requirements(), player, time))
        return Text("Grant could not be claimed ", etid);
    return {};
}

}

PlayerCommand AcknowledgeLevelUpCommand::Create(std::int32_t levelConfigId) {
    schema::AcknowledgeLevelUpCommand command;
    command.set_level_config_id(levelConfigId);
    return PlayerCommand(command);
}

bool AcknowledgeLevelUpCommand::CanAcknowledge(const Player& player, std::int32_t levelConfigId) {
    return !CheckLevelUp(player, levelConfigId);
}

PlayerCommandResult AcknowledgeLevelUpCommand::ExecuteCommand(
    const schema::AcknowledgeLevelUpCommand& command, const CommandContext& context) {
    if (const Refusal refusal = CheckLevelUp(context.player, command.level_config_id()))
        return Error(*refusal);
    // The check above has found this entry, so at() does not throw.
    schema::LevelState& state = context.player.Record().mutable_level_state()->at(command.level_config_id());
    // Jumps straight to the actual level: from 3 to 6 takes one command, not three. It has to
    // happen before the rewards are granted, or a level gained through them would count as seen
    // too.
    state.set_seen_level_index(state.level_index());

    // The rewards may hold experience for a further level, whose own rewards then wait in the list.
    GrantList rewards;
    // Empties the stored list before the grants run, so that whatever they add to it is neither
    // paid in this pass nor lost.
    rewards.Swap(state.mutable_unseen_grants());
    GrantManager::ProcessGrants(rewards, context.player, context.commandTime, GrantContextType::LevelUp);
    return OK();
}

PlayerCommand UpdateDailyBonusStateCommand::Create(std::int32_t dailyBonusEtid) {
    schema::UpdateDailyBonusStateCommand command;
    command.set_daily_bonus_entity_template_id(dailyBonusEtid);
    return PlayerCommand(command);
}

PlayerCommandResult UpdateDailyBonusStateCommand::ExecuteCommand(
    const schema::UpdateDailyBonusStateCommand& command, const CommandContext& context) {
    const std::int32_t etid = command.daily_bonus_entity_template_id();
    // Asked again when the command runs; if no update is due by then, nothing changes and the
    // answer is still OK.
    if (DailyBonusManager::DailyBonusUpdateRequired(context.player, etid, context.commandTime))
        DailyBonusManager::DoUpdate(context.player, etid, context.commandTime);
    return OK();
}

PlayerCommand ClaimDailyBonusCommand::Create(std::int32_t dailyBonusEtid, const schema::Grant* claimedGrant,
                                             std::int32_t claimedIndex) {
    schema::ClaimDailyBonusCommand command;
    command.set_daily_bonus_entity_template_id(dailyBonusEtid);
    // Without a grant the field stays unset. The executor does not read it: only the index and the
    // bonus's etid go into the claim.
    if (claimedGrant) *command.mutable_claimed_grant() = *claimedGrant;
    command.set_claimed_index(claimedIndex);
    return PlayerCommand(command);
}

bool ClaimDailyBonusCommand::CanClaim(const Player& player, std::int32_t dailyBonusEtid,
                                      std::int32_t claimedIndex) {
    return DailyBonusManager::CanClaim(player, dailyBonusEtid, GameTime::Now(), claimedIndex);
}

PlayerCommandResult ClaimDailyBonusCommand::ExecuteCommand(const schema::ClaimDailyBonusCommand& command,
                                                           const CommandContext& context) {
    auto grants =
        DailyBonusManager::ClaimDailyBonusReward(context.player, command.daily_bonus_entity_template_id(),
                                                 context.commandTime, command.claimed_index());
    // An empty answer from the manager means that the claim was refused, and becomes an error.
    // Senders therefore ask CanClaim beforehand.
    return grants ? OKWithGrants(std::move(*grants)) : Error("Failed to claim daily bonus reward!");
}

PlayerCommand ClaimSingleTimeRewardCommand::Create(std::int32_t rewardEtid) {
    schema::ClaimSingleTimeRewardCommand command;
    command.set_entity_template_id(rewardEtid);
    return PlayerCommand(command);
}

bool ClaimSingleTimeRewardCommand::CanClaim(const Player& player, std::int32_t rewardEtid) {
    // A reward that was already claimed is a no for the sender, although ExecuteCommand would
    // answer it with OK.
    return !CheckSingleTimeReward(player, rewardEtid, GameTime::Now()) &&
           !player.HasClaimedSingleTimeReward(rewardEtid);
}

PlayerCommandResult ClaimSingleTimeRewardCommand::ExecuteCommand(
    const schema::ClaimSingleTimeRewardCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::int32_t etid = command.entity_template_id();
    if (const Refusal refusal = CheckSingleTimeReward(player, etid, context.commandTime))
        return Error(*refusal);
    // A repeated claim pays nothing but is no error, so a command that was sent twice does not
    // restart the game.
    if (player.HasClaimedSingleTimeReward(etid)) return OK();

    // The check has made sure that the template exists and has a single-time grant, so its grants
    // can be read directly.
    GrantManager::ProcessGrants(ComponentsOf(player, etid).single_time_grant().grants(), player,
                                context.commandTime, GrantContextType::SingleTimeReward);
    // This mark is what stops the next claim at the test above.
    player.MarkSingleRewardClaimed(etid);
    return OK();
}

PlayerCommand ClaimSubscriberRewardsCommand::Create(std::int32_t cycleCount) {
    schema::ClaimSubscriberRewardsCommand command;
    command.set_cycle_count(cycleCount);
    return PlayerCommand(command);
}

bool ClaimSubscriberRewardsCommand::CanClaim(const Player& player) {
    // Needs no cycle count, since what is pending is worked out from the player and the time
    // alone.
    return CheckForSubscriberGrants(player, GameTime::Now()).has_value();
}

PlayerCommandResult ClaimSubscriberRewardsCommand::ExecuteCommand(
    const schema::ClaimSubscriberRewardsCommand& command, const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.ClaimSubscriberRewardsCommand");
    // Worked out anew from the record at the command's time, so the payment does not rest on what
    // the sender counted.
    const auto pending = CheckForSubscriberGrants(context.player, context.commandTime);
    if (!pending) {
        log.Error("Player tried to claim a reward, but no reward was pending");
        // Logged but not answered with an error, which would stop the game; nothing is paid or
        // remembered.
        return OK();
    }
    // The sent count serves only this comparison. If 3 were claimed and 2 calculated, the line is
    // logged and the calculated grants are paid. A smaller count passes without a word.
    if (command.cycle_count() > pending->grantCount)
        log.Error("Player claimed ", command.cycle_count(), " but we calculated ", pending->grantCount);
    GrantManager::ProcessGrants(pending->grants, context.player, context.commandTime,
                                GrantContextType::Subscription);
    // Remembered with the same time that the check used, so payment and memory refer to one
    // moment. It is skipped when nothing was pending.
    RememberSubscriberGrant(context.player, context.commandTime);
    return OK();
}

}
