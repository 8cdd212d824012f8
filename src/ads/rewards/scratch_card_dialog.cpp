/*
 * Runs a scratch card from the choice of its prize to the reveal. Show picks the prize before
 * anything is touched and lays out the cells. Claim plays the video, sends the claim and opens the
 * card for scratching; enough scratching then starts Reveal, which marks the winning cells, plays
 * the reward and closes. The phase moves one way, from Locked to Claimed to Revealed, and each
 * step checks or sets it.
 */
#include "ads/rewards/scratch_card_dialog.h"

#include "ads/display/ad_presenters.h"
#include "commands/ads/ad_reward_commands.h"
#include "commands/pipeline/command_result.h"
#include "common/numbers/shuffle.h"
#include "content/templates/components.h"
#include "player/features/scratch_card.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/items/ui_utils.h"
#include "ui/rewards/fly_up_text.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.ScratchCardDialog");
static const QmlType<ScratchCardDialog> registered;
static const QmlType<ScratchCardItemUI> itemRegistered;

void ScratchCardItemUI::Setup(const schema::ScratchCardReward& prize) {
    // A prize without a template is only logged; the cell is set up all the same.
    if (!GameState::Player->GetEntityTemplateById(prize.grant().grant_subject_id()))
        log.Error("failed to get ET for prize wheel item");
    reward_ = Reward::Of(prize.grant());
    emit changed();
}

void ScratchCardItemUI::ShowWinningVisuals() {
    isWinning_ = true;
    emit changed();
}

QCoro::Task<> ScratchCardDialog::Display(std::int32_t cardEtid) {
    return ShowDialog<ScratchCardDialog>("UI/Dialogs/ScratchCardDialog", cardEtid);
}

void ScratchCardDialog::Show(std::int32_t cardEtid) {
    const schema::ScratchCardComponent& card = ComponentsOf(*GameState::Player, cardEtid).scratch_card();
    // Stays null for a card without prizes. Then no cells are made, and Claim refuses to start.
    winningReward_ = ChooseWinningPrize(card, *GameState::Player);
    if (winningReward_) AddAllDisplayRewards(card);
    else log.Error("The scratch card has no prizes: ", cardEtid);
}

void ScratchCardDialog::AddAllDisplayRewards(const schema::ScratchCardComponent& card) {
    auto prizes = GetScratchCardRewardsDisplay(card, *winningReward_);
    // Without this the cells would stand in the order in which the list was built.
    Shuffle(prizes);
    for (const schema::ScratchCardReward* prize : prizes) {
        auto* cell = ServiceLocator::AssetManager->CreateAsset<ScratchCardItemUI>(prize->reward_prefab());
        if (!cell) return;
        cell->Setup(*prize);
        UIUtils::SetParent(*cell, *gridContainer_, false);
        // Compares addresses, not contents: a different prize with an equal grant doesn't count as
        // winning. The list must therefore point to the same content objects as winningReward_.
        if (prize == winningReward_) winningPrizeItems_.push_back(cell);
    }
}

ScreenTask ScratchCardDialog::Claim() {
    const Action action = BeginAction();
    // Only a locked card can be claimed, so once the claim is through, a further touch starts no
    // second video.
    if (!action || phase_ != Phase::Locked || !winningReward_) co_return;
    const VideoAdDisplayResult video =
        co_await SpawnRewardedVideo::Spawn({true, "scratch_card"}, "scratch_card");
    // The phase is still Locked here, so the player can try again.
    if (!video.ShouldReward) co_return;

    const auto result =
        co_await PlayerCommand::Enqueue(ClaimScratchCardCommand::Create(winningReward_->grant()));
    // Stored before the phase changes, because Reveal reads the grants and can start as soon as
    // the card is Claimed.
    claimedGrants_ = std::make_shared<GrantList>(GetGrants(result));
    phase_ = Phase::Claimed;
    emit changed();
}

void ScratchCardDialog::OnScratchingProgress(double erasedShare) {
    // Progress before the claim has come back is ignored. Later reports find the phase Revealed
    // and don't start a second reveal. With the default of 0.98, a share of 0.97 does nothing yet.
    if (phase_ == Phase::Claimed && erasedShare >= completeProgress_) Reveal();
}

ScreenTask ScratchCardDialog::Reveal() {
    phase_ = Phase::Revealed;
    emit changed();
    for (ScratchCardItemUI* cell : winningPrizeItems_) cell->ShowWinningVisuals();
    ServiceLocator::Sound->PlayClip("DailyBonusReveal");
    // Leaves the marked cells in view before the reward flies up; the dialog closes only after
    // that.
    co_await Delay(2s);
    co_await FlyUpText::Play(*claimedGrants_);
    Close();
}

}

#include "moc_scratch_card_dialog.cpp"
