/*
 * Shows the three dialogs that follow progress in rewarded play: a completed offer, a grown bar
 * and a full bar. Each static Display hands its arguments to ShowDialog, and the matching Show
 * turns them into texts, fills and cells for QML. The manager has a completion credited before it
 * opens the first or the last of them, so the balance read here already holds the reward.
 */
#include "ads/rewarded_play/offer_celebrations.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "common/texts/number_text.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<RewardedAppOfferCelebrateDialog> celebrationRegistered;
static const QmlType<RewardedProgressiveLtvNotificationDialog> notificationRegistered;
static const QmlType<RewardedProgressiveLtvRewardDialog> rewardRegistered;

// Counts only the offers after the completed one, which has a cell of its own.
constexpr std::size_t NextOffersShown = 2;

QCoro::Task<> RewardedAppOfferCelebrateDialog::Display(const RewardedAppOffer& offer) {
    return ShowDialog<RewardedAppOfferCelebrateDialog>(
        "UI/Dialogs/RewardedApp/RewardedAppOfferCelebrateDialog", offer);
}

void RewardedAppOfferCelebrateDialog::Show(const RewardedAppOffer& offer) {
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    const std::int64_t pennies = manager.PenniesFor(offer.GrantAmount);
    Stats::Count(StatsAction::gp_claim_milestone, StatsProp::usd_pennies, pennies, StatsProp::level,
                 offer.Description);
    ServiceLocator::Sound->PlayClip("CashRegister");
    offerTitle_ = QLoc::OfOperator(offer.Description);
    offerValueUsd_ = ToQt(DollarText(pennies));

    std::vector cells{OfferCellData::Of(offer)};
    // The list starts with one cell, so further ones are added at sizes 1 and 2 and refused at 3:
    // the completed offer and at most two of the same app. Open offers exclude completed ones,
    // which keeps the celebrated offer from appearing twice.
    for (const RewardedAppOffer* next : manager.GetOpenOffers())
        if (next->RewardedAppId == offer.RewardedAppId && cells.size() <= NextOffersShown)
            cells.push_back(OfferCellData::Of(*next));
    cells.back().isLastInList = true;
    offers_.Populate(std::move(cells));
}

QCoro::Task<> RewardedProgressiveLtvNotificationDialog::Display(
    const schema::RewardedProgressiveLtvIncrementedModelEvent& progress) {
    return ShowDialog<RewardedProgressiveLtvNotificationDialog>(
        {.AssetName = "UI/Dialogs/Rewarded/RewardedProgressiveLtvNotificationDialog", .IsSystemDialog = true},
        progress);
}

void RewardedProgressiveLtvNotificationDialog::Show(
    const schema::RewardedProgressiveLtvIncrementedModelEvent& progress) {
    finalRewardText_ = ToQt(DollarText(progress.reward_usd_pennies()));
    // Both fills come from the event, because the player's record may have moved on to later
    // segments or another bar by the time the dialog opens.
    fillBefore_ = progress.progress_fill_before();
    fillNow_ = progress.progress_fill_now();
}

QCoro::Task<> RewardedProgressiveLtvRewardDialog::Display(std::int32_t pennies, std::int32_t nextPennies) {
    return ShowDialog<RewardedProgressiveLtvRewardDialog>(
        {.AssetName = "UI/Dialogs/Rewarded/RewardedProgressiveLtvRewardDialog", .IsSystemDialog = true},
        pennies, nextPennies);
}

void RewardedProgressiveLtvRewardDialog::Show(std::int32_t pennies, std::int32_t nextPennies) {
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    currentRewardText_ = ToQt(DollarText(pennies));
    // After the last bar is paid there is no current one, and the text stays empty.
    if (manager.CurrentBar()) nextRewardText_ = ToQt(DollarText(nextPennies));
    // The wallet starts from the balance before the reward. With 750 pennies credited and a reward
    // of 200 it shows 550, and claiming lets it run up to 750.
    walletWidget_->SetValueManual(manager.Balance() - pennies);
}

void RewardedProgressiveLtvRewardDialog::OnClaimClicked() {
    // Only the first click gets past this; later ones find the flag set and neither play the sound
    // nor restart the count.
    if (std::exchange(isClaimed_, true)) return;
    ServiceLocator::Sound->PlayClip("CashRegister");
    walletWidget_->TweenToCurrentValue(500ms);
    emit changed();
}

}

#include "moc_offer_celebrations.cpp"
