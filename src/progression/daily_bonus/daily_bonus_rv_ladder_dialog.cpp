/*
 * Shows a free reward and a ladder of video rewards, and claims the one selected. Refresh rebuilds
 * what is shown from the player's state several times a second, so a claim or a reset appears
 * without being passed on to the dialog. Select guards the claim with an action, and while that
 * runs Refresh holds back any reset.
 */
#include "progression/daily_bonus/daily_bonus_rv_ladder_dialog.h"

#include "ads/display/ad_presenters.h"
#include "commands/pipeline/command_result.h"
#include "commands/progression/reward_commands.h"
#include "content/templates/components.h"
#include "player/features/daily_bonus_manager.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "progression/daily_bonus/daily_bonus.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/reward_state.pb.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<DailyBonusRvLadderDialog> registered;

namespace {

// Only resources show an amount; other grants have just their icon.
Reward TileOf(const schema::Grant& grant) {
    const bool hasAmount = grant.grant_type() == schema::ResourceGrant;
    return {Reward::Of(grant).icon, hasAmount ? Format::Times(grant.grant_amount()) : QString()};
}

// It belongs to no screen: a video that was watched pays, even if the dialog has gone meanwhile.
QCoro::Task<> Claim(std::int32_t etid, std::int32_t index) {
    // Captures the ids by value and reads the player afresh at each call, so it can be asked again
    // after the video.
    const auto canClaim = [=] { return ClaimDailyBonusCommand::CanClaim(*GameState::Player, etid, index); };
    if (!canClaim()) co_return;
    const bool isFree = index == DailyBonusManager::FreeRewardIndex;
    if (!isFree) {
        const auto video =
            co_await SpawnRewardedVideo::Spawn({true, "daily_bonus_rv_ladder"}, "daily_bonus_rv_ladder");
        // The state may have changed while the video ran, so a watched video alone isn't enough to
        // claim.
        if (!video.ShouldReward || !canClaim()) co_return;
    }
    const PlayerCommandResult result =
        co_await PlayerCommand::Enqueue(ClaimDailyBonusCommand::Create(etid, nullptr, index));
    // A failed claim is neither counted nor celebrated.
    if (!Succeeded(result)) co_return;
    Stats::Count(StatsAction::daily_bonus_rv_ladder_claimed, StatsProp::type,
                 std::string(isFree ? "free" : "rv"), StatsProp::index, index);
    // The reward is already claimed here; only the text waits, as it would play unseen behind the
    // video.
    co_await SpawnRewardedVideo::Closed();
    TaskExtensions::WrapErrors(FlyUpText::Play(GetGrants(result)));
}

}

QCoro::Task<bool> DailyBonusRvLadderDialog::Display(std::int32_t entityTemplateId) {
    return ShowDialog<DailyBonusRvLadderDialog>("UI/Dialogs/DailyBonus/DailyBonusRvLadderDialog",
                                                entityTemplateId);
}

void DailyBonusRvLadderDialog::Show(std::int32_t entityTemplateId) {
    etid_ = entityTemplateId;
    // Set at the start, so the answer is the same however the dialog is closed.
    SetAnswer(true);
    KeepFresh([this] { Refresh(); }, 250ms);
    Stats::Count(StatsAction::daily_bonus_rv_ladder_view);
}

void DailyBonusRvLadderDialog::Refresh() {
    if (!IsBusy()) DailyBonus::UpdateIfRequired(etid_);  // a reset would take away the rung being watched for
    const Player& player = *GameState::Player;
    const DateTime now = GameTime::Now();
    const schema::DailyBonusRvLadder& config = ComponentsOf(player, etid_).daily_bonus().rv_ladder();
    const schema::DailyBonusState* state = DailyBonusManager::GetState(player, etid_);

    freeItem_ = TileOf(config.free_reward());
    isFreeItemOnCooldown_ = !DailyBonusManager::HasClaimableFreeReward(player, etid_, now);
    // An absolute time rather than a remainder, so it can be counted down between refreshes.
    freeItemAvailableAt_ = (now + DailyBonusManager::TimeUntilClaimable(player, etid_, now)).UnixSeconds();

    // Without a state no rung counts as claimed, which makes the first one current.
    const int last = state ? state->rv_ladder().last_rv_ladder_index_claimed() : -1;
    isRvLadderOnCooldown_ = last >= 0;
    if (isRvLadderOnCooldown_)
        rvLadderResetsAt_ =
            state->rv_ladder().first_rv_ladder_claimed_at().seconds() + config.rv_ladder_reset_seconds();

    std::vector<DailyBonusRvLadderItem> rungs;
    // With a last claimed index of 1 and four rungs, they stand as claimed, claimed, current,
    // next.
    for (int i = 0; i < config.rv_reward_ladder_size(); ++i)
        rungs.push_back({TileOf(config.rv_reward_ladder(i)), i <= last       ? "claimed"
                                                             : i == last + 1 ? "current"
                                                                             : "next"});
    // The model is touched only when a rung differs; otherwise the list would be refreshed every
    // 250 ms for nothing.
    if (rungs != rvLadderItems_.Rows()) rvLadderItems_.Refresh(std::move(rungs));
}

ScreenTask DailyBonusRvLadderDialog::Select(std::int32_t rewardIndex) {
    // A tap that gets no action is dropped. The action lives until the claim is through, which is
    // what keeps IsBusy true for Refresh.
    const Action action = BeginAction();
    if (action) co_await Claim(etid_, rewardIndex);
}

}

#include "moc_daily_bonus_rv_ladder_dialog.cpp"
