/*
 * Carries out the start-up steps that bring services up around an identified player. Each Execute
 * is a coroutine that does its work, often by awaiting a manager from ServiceLocator, and reports
 * back through OnComplete or OnFailed. Some steps also create the service they start, such as Ads
 * and LocalNotifs, so code that uses these must run after the step. The final function gathers
 * what the earlier ones prepared, logs the experiments and opens the session.
 */
#include "core/startup/service_actions.h"

#include "ads/consent/compliance_manager.h"
#include "ads/display/main_ad_banner.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "ads/mediation/conversion_events.h"
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "analytics/analytics_manager.h"
#include "analytics/session_manager.h"
#include "battle/board/game_board.h"
#include "common/texts/number_text.h"
#include "content/configuration/remote_configuration_manager.h"
#include "core/startup/meta_game_managers.h"
#include "core/startup/new_day.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "prompts/interstitial_planner.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_network_manager.h"
#include "shop/store/iap_manager.h"
#include "simulation/game_loop_manager.h"
#include "social/social_start.h"
#include "ui/items/ui_utils.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

QCoro::Task<> ComplianceInitDependencyAction::Execute() {
    if (!co_await ServiceLocator::Compliance->Init())
        OnFailed("Compliance Init Failed", PanicSolution::Restart);
    OnComplete();
}

QCoro::Task<> IAPInitDependencyAction::Execute() {
    // Init is started but not awaited, so this step completes while the store may still be
    // loading. WrapErrors takes charge of the task, as nobody here looks at its result.
    TaskExtensions::WrapErrors(ServiceLocator::IapManager->Init());
    OnComplete();
    co_return;
}

QCoro::Task<> AdvertisingInitDependencyAction::Execute() {
    ServiceLocator::Ads = std::make_shared<AdMediationManager>();
    if (!co_await ServiceLocator::Ads->Init()) OnFailed("Ad Mediation Init Failed", PanicSolution::Restart);
    // The account manager reports logins and sign-ups through these two hooks. They are set only
    // after the await on Ads->Init, so a login before that point does not reach ConversionEvents
    // by this route.
    ServiceLocator::UserAccountManager->TrackLogin = ConversionEvents::TrackLogin;
    ServiceLocator::UserAccountManager->TrackSignUp = ConversionEvents::TrackSignUp;
    MainAdBanner::Create();
    OnComplete();
}

QCoro::Task<> EarlyATTDependencyAction::Execute() {
    // The planner may return no prompt. The step then completes at once, and otherwise only after
    // the display has ended.
    if (const auto prompt = InterstitialPlanner::GetEarlyATTPrompt("Loading"))
        co_await InterstitialPlanner::Display(*prompt);
    OnComplete();
}

QCoro::Task<> SubscriptionInitDependencyAction::Execute() {
    GameState::SetHasVerifiedSubscriptionStatus(true);
    OnComplete();
    co_return;
}

QCoro::Task<> SocialInitDependencyAction::Execute() {
    const auto result = co_await StartSocialPlay();
    if (result.successful) OnComplete();
    else
        OnFailed(Text("Failed to initialize social ", GroupedText(result.errorCode)), PanicSolution::Restart);
}

QCoro::Task<> PushNotificationDependencyAction::Execute() {
    // Dereferences Social and its push service without a check, which is why the step depends on
    // the social one.
    auto& push = *ServiceLocator::Social->PushNotifs();
    co_await push.PromptForPermissions();
    // Clearing the badge runs on in the background, whereas the permission prompt above holds the
    // step until it is answered.
    TaskExtensions::WrapErrors(push.ClearBadgeCount());
    ServiceLocator::LocalNotifs = std::make_shared<LocalNotifManager>();
    ServiceLocator::LocalNotifs->Init();
    OnComplete();
}

QCoro::Task<> RewardedUserDependencyAction::Execute() {
    co_await RewardedPlayManager::Start();
    OnComplete();
}

QCoro::Task<> GameLoopDependencyAction::Execute() {
    auto* board = ServiceLocator::AssetManager->CreateAsset<GameBoard>("UI/GameLoop/GameBoard");
    if (!board) {
        OnFailed("Failed to load the game board", PanicSolution::Restart);
        // Leaves before the board is dereferenced below; OnFailed by itself does not end the
        // coroutine.
        co_return;
    }
    // The board joins the background canvas before it is initialized, and is initialized before
    // the loop manager receives it.
    UIUtils::SetParent(*board, *SceneBindings::Instance()->BackgroundCanvas);
    board->Initialize();
    co_await ServiceLocator::GameLoopManager->Init(*board);
    OnComplete();
}

// Joins the experiments of the remote configuration with those of the rewarded user, in that
// order. Nothing is merged, so an experiment found in both sources is listed twice.
static Treatments AllTreatments() {
    const auto& assigned = ServiceLocator::RemoteConfiguration->AssignedExperiments();
    Treatments treatments(assigned.begin(), assigned.end());
    // Without a rewarded user the result holds only the remote experiments.
    if (const RewardedUser* user = RewardedPlayManager::CurrentUser())
        for (const auto& state : user->ExperimentStates)
            treatments.emplace_back(state.ExperimentName, state.AssignedTreatment);
    return treatments;
}

QCoro::Task<> LogPlayerStateDependencyAction::Execute() {
    Player& player = *GameState::Player;
    player.AssertAllResourceInitialValues();

    // The new day is begun before the meta game starts, and both come before the experiments are
    // logged and the session opens.
    BeginDayIfNew();
    StartMetaGame();
    ServiceLocator::RemoteConfiguration->OnPlayerLoaded(*player.Experiments());
    ServiceLocator::Analytics->LogQuarvaneExperiments(AllTreatments());
    sessions_.StartSession();
    OnComplete();
    co_return;
}

}
