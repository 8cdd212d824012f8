/*
 * Carries out the panel's buttons that restart the game, wipe the player or try out a service. The
 * two wiping buttons share a path: close the panel, ask through DeleteIfConfirmed, then either
 * delete and restart or bring the panel back. Handlers that use the service locator read it at the
 * press, so the service must exist by then.
 */
#include "devtools/panel/session_actions.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "analytics/adjust_manager.h"
#include "analytics/bug_snag_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "common/texts/date_text.h"
#include "core/main_game.h"
#include "core/startup/parallel_dependency_executor.h"
#include "devtools/panel/developer_settings_dialog.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/player.h"
#include "prompts/opt_in/rate_app_manager.h"
#include "runtime/application.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device_clock.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"
#include "services/links/promo_code_manager.h"
#include "services/social/events/event_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "shop/store/shop_manager.h"
#include "social/events/team_event_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"

namespace Zedoza::Game {

using Panel = DeveloperSettingsDialog;
using TaskExtensions::WrapErrors;

// The logger bears the panel's name, so these messages are found under DeveloperSettingsDialog.
static const Logger log("Zedoza.Game.DeveloperSettingsDialog");

// Only asks, and deletes nothing itself: the caller must act on the answer. The panel's buttons
// pass false, the reset button on the game's own screens passes true.
QCoro::Task<bool> ConfirmDeletion(bool isSystemDialog) {
    return ConfirmDialog::Display(ConfirmDisposition::Warning, "Are You Sure?",
                                  "This will delete ALL your saved data and start over", "Okay", "Cancel",
                                  isSystemDialog);
}

QCoro::Task<> ResetPlayer() {
    // Awaited so that the restart comes only after the reset has finished. If the reset throws,
    // the restart is skipped.
    co_await ServiceLocator::SimulationManager->Reset();
    Application::Restart();
}

void ForgetPlayer() {
    // The identity must go before the restart, or the game could come up again with the old one.
    // Nothing here asks for confirmation, so callers have to do it first.
    ServiceLocator::UserAccountManager->DangerFlushLocalIdentity();
    Application::Restart();
}

// The callers have closed the panel before asking, so a refusal opens it again. After a yes the
// game restarts and there is no panel to return to. The deletion is a plain function pointer, so
// the lambdas passed in can't capture the closed panel.
static QCoro::Task<> DeleteIfConfirmed(void (*deletion)()) {
    if (co_await ConfirmDeletion(false)) deletion();
    else Panel::Display();
}

void OnStartOverClicked(Panel& panel) {
    panel.Close();
    WrapErrors(DeleteIfConfirmed([] {
        log.Error("Resetting player account!");
        // ResetPlayer is a task while a deletion returns nothing, so it gets a wrapper of its own.
        // The outer one covers the question.
        WrapErrors(ResetPlayer());
    }));
}

void OnForgetMeClicked(Panel& panel) {
    panel.Close();
    WrapErrors(DeleteIfConfirmed([] {
        log.Error("Forgetting Player");
        ForgetPlayer();
    }));
}

void OnRestartClicked(Panel&) {
    log.Info("On restart clicked");
    Application::Restart();
}

void OnPanicClicked(Panel&) {
    MainGame::Instance()->Panic(
        {"debug panic", "debug panic body", "debug panic message", PanicSolution::Restart});
}

void OnBindAdvertisingIdClicked(Panel&) {
    WrapErrors(ServiceLocator::UserAccountManager->BindAdvertisingId("FFFGGGHH"));
}

void OnBindAdjustIdClicked(Panel&) {
    WrapErrors(ServiceLocator::UserAccountManager->BindAdjustId("ABCDEFG"));
}

void OnTestPromoCommandClicked(Panel&) {
    WrapErrors(ShopManager::ApplyPromotionCode(ServiceLocator::PromotionCodeManager,
                                               Settings::Current().testPromoCode, true));
}

// As soon as a reminder may come.
void OnSendLocalNotifClicked(Panel&) {
    // One second more than the least delay, so the time still lies beyond it when the request is
    // handled a moment later. With a minimum of 60, say, it would be 61 seconds ahead.
    const DateTime time =
        DeviceClock::Current().UtcNow() + std::chrono::seconds(LocalNotifManager::MinDelaySeconds + 1);
    ServiceLocator::LocalNotifs->ScheduleLocalNotification(
        time, Loc::alize(schema::Notifications, "test_notif"), "");
    log.Info("Scheduled a local notification for ", time);
}

void OnRateAppClicked(Panel&) {
    log.Info("Admin Rate App triggered");
    WrapErrors(ServiceLocator::RateApp->PromptForRating());
}

void OnBugsnagClicked(Panel&) { ServiceLocator::BugSnag->Notify(); }

void OnReportPictureClicked(Panel&) {
    // The id is the player's own, so the button reports nobody else's picture.
    WrapErrors(ServiceLocator::Social->Profiles()->ReportProfilePicture(GameState::Player->Id()));
}

void OnTeamEventScoreClicked(Panel&) {
    using Action = TeamEventManager::EventActionType;
    using Scope = TeamEventManager::EventType;
    constexpr std::int32_t Points = 50;
    // Submits the raised score itself: 170 if it stood at 120. Without an active event of this
    // kind there is no score to raise, and the step is skipped.
    if (const auto best = TeamEventManager::TryGetActiveEvent(Scope::TeamEventBest, Action::TeamEventBest))
        WrapErrors(
            TeamEventManager::SubmitLeaderboardScore(best, Action::TeamEventBest, best->Score() + Points));
    // Sent whether or not the first event was found, and with the bare 50 points, since no current
    // score is read for it.
    WrapErrors(
        TeamEventManager::SubmitLeaderboardScore(Scope::TeamEventTotal, Action::TeamEventTotal, Points));
}

void OnExampleRewardedOfferClicked(Panel&) {
    constexpr std::int64_t ExampleOfferId = 58;
    // Logged before the offer is completed, so the event is recorded even if completing it fails.
    ServiceLocator::Adjust->LogEvent(AdjustManager::GetEventKey("example_rewarded_offer"));
    WrapErrors(ServiceLocator::RewardedPlay->ForceCompleteAndCelebrateOffer(ExampleOfferId));
}

void OnRewardedLtvLogsClicked(Panel&) {
    const std::string& lines = GameState::Player->Record().rewarded_progressive_debug_log();
    log.Error(lines);
    WrapErrors(AlertDialog::Display("Progressive Ltv Logs", lines, "Ok"));
}

}
