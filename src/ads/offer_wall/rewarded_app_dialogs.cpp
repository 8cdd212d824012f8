/*
 * Leads from the village's wallet button into the page of rewarded play, by way of an introduction
 * while that is due. A click runs Open, which waits for the introduction, starts the celebrations
 * of earlier progress without waiting for them, and then opens the page. What is shown comes from
 * the rewarded play manager in the service locator. A saved flag, set when the introduction
 * closes, keeps it from coming back.
 */
#include "ads/offer_wall/rewarded_app_dialogs.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "common/texts/number_text.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<RewardedAppTabDialog> tabRegistered;
static const QmlType<RewardedAppTutorialDialog> tutorialRegistered;
static const QmlType<WalletHUDButton> buttonRegistered;

QCoro::Task<> RewardedAppTabDialog::Display() {
    return ShowDialog<RewardedAppTabDialog>("UI/Dialogs/RewardedApp/RewardedAppTabDialog");
}

void RewardedAppTabDialog::OnEscapePressed() {
    if (content_->IsCashingOut()) content_->CloseCashout();
    else Close();
}

bool RewardedAppTutorialDialog::ShouldDisplay() {
    // With LTV payouts an empty list of offers is no obstacle. Otherwise the introduction waits
    // until an offer is open, since the sum it names would be zero.
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    return Feature::IsUnlocked(KnownETs::FeatureRewardedApp) &&
           GameState::Player->GetFlag(SavedFlags::RewardedAppTutorialSeen) == 0 &&
           (manager.HasLtvPayouts() || !manager.GetOpenOffers().empty());
}

QCoro::Task<> RewardedAppTutorialDialog::Display() {
    return ShowDialog<RewardedAppTutorialDialog>("UI/Dialogs/RewardedApp/RewardedAppTutorialDialog");
}

void RewardedAppTutorialDialog::Show() {
    Stats::Count(StatsAction::gp_intro_dialog);
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    std::int64_t coins = 0;
    // The coins are added up first and converted to pennies once, as a whole.
    for (const RewardedAppOffer* offer : manager.GetOpenOffers()) coins += offer->GrantAmount;
    usdValue_ = manager.HasLtvPayouts() ? QLoc::alize("rewarded_intro_most")  // whatever the offers are worth
                                        : ToQt(DollarText(manager.PenniesFor(coins)));
}

// Saved on closing and not on showing, so an introduction cut short by a restart comes again.
void RewardedAppTutorialDialog::OnClosing() { SetFlagCommand::Send(SavedFlags::RewardedAppTutorialSeen, 1); }

bool WalletHUDButton::CanShow() const { return ServiceLocator::RewardedPlay->HasWallet(); }

void WalletHUDButton::Render() {
    const RewardedPlayManager& manager = *ServiceLocator::RewardedPlay;
    balance_ = ToQt(DollarText(manager.Balance()));
    isCalling_ = RewardedAppTutorialDialog::ShouldDisplay() || manager.CanCashOut(manager.Balance());
    BaseHUDButton::Render();
}

static QCoro::Task<> CelebrateWhatIsDue() {
    // This copy keeps the manager alive through both waits, even if the locator is given another
    // one meanwhile.
    const std::shared_ptr<RewardedPlayManager> manager = ServiceLocator::RewardedPlay;
    co_await manager->CompleteReachedMilestones();
    co_await manager->FlushRewardedProgressiveQueuedEvents();
}

ScreenTask WalletHUDButton::Open() {
    const Action action = BeginAction();
    if (!action) co_return;
    if (RewardedAppTutorialDialog::ShouldDisplay()) co_await RewardedAppTutorialDialog::Display();
    TaskExtensions::WrapErrors(CelebrateWhatIsDue());  // over the page, since a dead line may take minutes
    co_await RewardedAppTabDialog::Display();
}

}

#include "moc_rewarded_app_dialogs.cpp"
