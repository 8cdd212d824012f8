/*
 * Plays the dialogs that greet a player in the village. Before the level-up check, the achievement
 * news and the messages of the day it waits until no scene loads and no dialog is open. The
 * seasonal check comes first, so it runs even when the dialogs are silenced.
 */
#include "prompts/village_greeting.h"

#include "progression/achievements/achievement_notices.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/reveals/level_up_dialog.h"
#include "prompts/motd_dialog.h"
#include "runtime/service_locator.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static ScreenTask WaitForQuiet(const QObject& /*village*/) {
    // The loop tests after waiting, so at least one frame passes even when all is quiet.
    do co_await NextFrame();
    while (ServiceLocator::UI->IsLoadingScene() || ServiceLocator::UI->IsDialogOpen());
}

ScreenTask VillageGreeting::Play(const QObject& village) {
    ServiceLocator::SeasonalAchievements->CheckAndStartSeasonalAchievement();
    if (IsSilent) co_return;

    co_await WaitForQuiet(village);
    LevelUpDialog::CheckAndPopLevelUp();

    co_await WaitForQuiet(village);
    // Asked once, before the dialog shows, because the same answer decides below whether the
    // messages wait.
    const bool areFeatsNew =
        ServiceLocator::Achievements->IsEnabled() && AchievementsNewFeatureDialog::ShouldDisplay();
    if (areFeatsNew) co_await AchievementsNewFeatureDialog::Display();
    if (AchievementsNotificationDialog::ShouldDisplay()) co_await AchievementsNotificationDialog::Display();

    if (areFeatsNew) co_return;  // enough to read: the post waits for the next visit
    co_await WaitForQuiet(village);
    if (MOTDDialog::ShouldDisplay()) co_await MOTDDialog::Display();
}

}
