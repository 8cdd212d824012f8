/*
 * Creates and executes the commands that pay for an advert ladder, the advert prompt,
 * cross-promotions and scratch cards. Create packs the arguments into a message, and
 * ExecuteCommand pays the grants from it or from the content and updates the player's record. For
 * the ladder and the prompt, CanClaim and ExecuteCommand share one check, but CanClaim asks with
 * the present time and the command with the times it carries. A claim that was possible on screen
 * can therefore still be refused.
 */
#include "commands/ads/ad_reward_commands.h"

#include <algorithm>
#include <limits>

#include "commands/pipeline/command_result.h"
#include "commands/pipeline/receipts.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/ad_tuning.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/ad_commands.pb.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// The saved ladder while its period lasts, else a new one.
schema::AdLadderState GetRunningLadder(const Player& player, std::int32_t etid, DateTime time) {
    const schema::AdLadderState* saved = GetAdLadderState(player, etid);
    const auto period = static_cast<double>(ComponentsOf(player, etid).ad_ladder().duration_seconds());
    // The limit itself still belongs to the period: with 3600 seconds, a claim after exactly 3600
    // continues the ladder and one after 3601 starts anew.
    if (saved && ToSeconds(time - ToDateTime(saved->begin_claim_time())) <= period) return *saved;
    // A new ladder starts at tier 0. It is only a copy until ExecuteCommand stores it, so merely
    // asking opens no period.
    schema::AdLadderState begun;
    *begun.mutable_begin_claim_time() = ToTimestamp(time);
    return begun;
}

Refusal CheckLadderClaim(const Player& player, std::int32_t etid, DateTime time) {
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    if (!components.has_ad_ladder()) return "Provided entity template had no ladder";
    // With three tiers, 0 to 2 can be claimed and 3 is refused until the period is over. This also
    // keeps the tier index in ExecuteCommand within range.
    if (GetRunningLadder(player, etid, time).current_tier() >= components.ad_ladder().tiers_size())
        return "Tried claim  ad, but we were out of rewards";
    return {};
}

bool IsW2ERewardDue(Player& player, DateTime time) {
    // Both components are required: the tuning decides when the prompt is due, and the other holds
    // the grant that is paid.
    const schema::ComponentSet& prompt = ComponentsOf(player, KnownETs::FeatureW2EPrompt);
    return prompt.has_ad_tuning() && prompt.has_w2e_prompt() &&
           AdTuningComponent::ShouldShow(prompt.ad_tuning(), player, KnownETs::FeatureW2EPrompt,
                                         std::numeric_limits<float>::max(), time)
               .shouldShow;
}

}

PlayerCommand ClaimAdLadderRewardCommand::Create(std::int32_t ladderEtid, std::optional<DateTime> offeredOn) {
    schema::ClaimAdLadderRewardCommand command;
    command.set_entity_template_id(ladderEtid);
    // Left unset without an offer time; the command's own time then decides.
    if (offeredOn) *command.mutable_offered_on() = ToTimestamp(*offeredOn);
    return PlayerCommand(command);
}

bool ClaimAdLadderRewardCommand::CanClaim(const Player& player, std::int32_t ladderEtid) {
    return !CheckLadderClaim(player, ladderEtid, GameTime::Now());
}

PlayerCommandResult ClaimAdLadderRewardCommand::ExecuteCommand(
    const schema::ClaimAdLadderRewardCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::int32_t etid = command.entity_template_id();
    // Check and lookup must use the same time to agree on the tier. With a period of 3600 seconds,
    // an offer at 3590 that is executed at 3610 still pays the saved ladder's tier, not tier 0 of
    // a new one.
    const DateTime offeredOn =
        command.has_offered_on() ? ToDateTime(command.offered_on()) : context.commandTime;
    if (const Refusal refusal = CheckLadderClaim(player, etid, offeredOn)) return Error(*refusal);

    schema::AdLadderState state = GetRunningLadder(player, etid, offeredOn);
    // The grants are dated by the command, not by the offer.
    GrantManager::ProcessGrants(ComponentsOf(player, etid).ad_ladder().tiers(state.current_tier()).grants(),
                                player, context.commandTime, GrantContextType::AdLadder);
    // Raised only after the tier was paid. Storing the whole state also saves the begin time,
    // which is what opens the period on a first claim.
    state.set_current_tier(state.current_tier() + 1);
    (*player.Record().mutable_ad_ladders())[etid] = state;
    return OK();
}

PlayerCommand ClaimW2EPromptReward::Create(bool didAccept) {
    schema::ClaimW2EPromptReward command;
    command.set_didclaim(didAccept);
    return PlayerCommand(command);
}

bool ClaimW2EPromptReward::CanClaim(Player& player) { return IsW2ERewardDue(player, GameTime::Now()); }

PlayerCommandResult ClaimW2EPromptReward::ExecuteCommand(const schema::ClaimW2EPromptReward& command,
                                                         const CommandContext& context) {
    Player& player = context.player;
    if (command.didclaim()) {
        // Checked again at the command's time, as the prompt may have been answered when no reward
        // was due. Declining needs no check.
        if (!IsW2ERewardDue(player, context.commandTime)) {
            Logger("Zedoza.Game.ClaimW2EPromptReward")
                .Error("Player couldn't be granted rewards successfully - they claimed too soon");
            return Error("Couldn't process ad rewards");
        }
        GrantManager::ProcessGrant(ComponentsOf(player, KnownETs::FeatureW2EPrompt).w2e_prompt().grant(),
                                   player, context.commandTime, GrantContextType::W2E);
    }
    // Reached by both answers, so declining counts as a presentation too. A refused claim has
    // returned before and records none.
    RecordForcedPresentation(player, KnownETs::FeatureW2EPrompt, player.CommandTime);
    return OK();
}

PlayerCommand ClaimXPromoRewardCommand::Create(std::int64_t xpromoId, const GrantList& rewards) {
    schema::ClaimXPromoRewardCommand command;
    command.set_xpromo_id(xpromoId);
    *command.mutable_grants() = rewards;
    return PlayerCommand(command);
}

bool ClaimXPromoRewardCommand::CanClaim(const Player& player, std::int64_t xpromoId) {
    return std::ranges::count(player.Record().claimed_xpromos(), xpromoId) == 0;
}

PlayerCommandResult ClaimXPromoRewardCommand::ExecuteCommand(const schema::ClaimXPromoRewardCommand& command,
                                                             const CommandContext& context) {
    // A repeated claim pays nothing, yet is answered with OK and not with an error.
    if (!CanClaim(context.player, command.xpromo_id())) return OK();
    Receipts::Pay(command, context, GrantContextType::Xpromo);
    // This entry is what CanClaim looks for; without it the next claim would pay again.
    context.player.Record().add_claimed_xpromos(command.xpromo_id());
    return OK();
}

PlayerCommand ClaimScratchCardCommand::Create(const schema::Grant& prize) {
    schema::ClaimScratchCardCommand command;
    *command.mutable_prize() = prize;
    return PlayerCommand(command);
}

PlayerCommandResult ClaimScratchCardCommand::ExecuteCommand(const schema::ClaimScratchCardCommand& command,
                                                            const CommandContext& context) {
    GrantManager::ProcessGrant(command.prize(), context.player, context.commandTime,
                               GrantContextType::ScratchCardClaim);
    GrantList prizes;
    *prizes.Add() = command.prize();
    // The answer carries the prize as a list of one, so that the caller can show what was paid.
    return OKWithGrants(std::move(prizes));
}

}
