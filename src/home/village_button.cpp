/*
 * Brings the player to the village, for some with an advert on the way, and runs the button that
 * starts this and calls for attention when something can be claimed.
 */
#include "home/village_button.h"

#include "ads/display/ad_break.h"
#include "ads/mediation/ad_rules.h"
#include "ads/rewards/ad_ladder_manager.h"
#include "content/experiments/experiment_names.h"
#include "presentation/qml/qml_type.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/daily_bonus/daily_bonus.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "ui/items/gameplay_pause.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<VillageButton> registered;

QCoro::Task<> LoadHomeScene() {
    if (ServiceLocator::UI->IsLoadingScene()) co_return;
    // Lives in the coroutine's frame, so the pause lasts through both the advert and the loading,
    // and ends with the coroutine.
    const GameplayPause whileFading;
    if (PlayerVariant(ExperimentNames::AppOpenAds) == AdBreakBeforeVillageVariant)
        co_await TryShowingIttAppOpenAd(AdBreakBeforeVillageVariant);
    co_await ServiceLocator::UI->LoadScene("HomeScene");
}

void VillageButton::Render() {
    // One source is enough; the later ones are asked only if those before have nothing.
    isCalling_ = ServiceLocator::Achievements->GetNumClaimableAchievements() > 0 ||
                 DailyBonus::IsAnyReady() || ServiceLocator::AdLadders->HasFreeReward(*GameState::Player);
    BaseHUDButton::Render();
}

void VillageButton::OnClicked() { TaskExtensions::WrapErrors(LoadHomeScene()); }

}

#include "moc_village_button.cpp"
