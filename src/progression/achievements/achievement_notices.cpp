/*
 * Shows three dialogs, each with a ShouldDisplay that tells whether there is a reason to open it.
 * The first two go by saved flags that their own Show sets; the third works through the manager's
 * list of notices, one banner at a time, and then closes itself.
 */
#include "progression/achievements/achievement_notices.h"

#include "commands/session/flag_commands.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "progression/achievements/achievements_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<AchievementsTutorialDialog> tutorialRegistered;
static const QmlType<AchievementsNewFeatureDialog> newFeatureRegistered;
static const QmlType<AchievementsNotificationDialog> notificationRegistered;

bool AchievementsTutorialDialog::ShouldDisplay() {
    return GameState::Player->GetFlag(SavedFlags::AchievementsTutorialSeen) == 0;
}

QCoro::Task<> AchievementsTutorialDialog::Display() {
    return ShowDialog<AchievementsTutorialDialog>("UI/Dialogs/Achievements/AchievementsTutorialDialog");
}

void AchievementsTutorialDialog::Show() {
    // Sent on showing, not on closing, so it doesn't matter how the dialog ends. The announcement
    // sets only its own flag, so the tutorial can still follow it.
    SetFlagCommand::Send(SavedFlags::AchievementsTutorialSeen, 1);
    SetFlagCommand::Send(SavedFlags::AchievementsNewFeatureSeen, 1);
}

bool AchievementsNewFeatureDialog::ShouldDisplay() {
    return GameState::Player->GetFlag(SavedFlags::AchievementsNewFeatureSeen) == 0;
}

QCoro::Task<> AchievementsNewFeatureDialog::Display() {
    return ShowDialog<AchievementsNewFeatureDialog>("UI/Dialogs/Achievements/AchievementsNewFeatureDialog");
}

void AchievementsNewFeatureDialog::Show() { SetFlagCommand::Send(SavedFlags::AchievementsNewFeatureSeen, 1); }

bool AchievementsNotificationDialog::ShouldDisplay() {
    return !ServiceLocator::Achievements->GetAchievementNotifications().empty();
}

QCoro::Task<> AchievementsNotificationDialog::Display() {
    return ShowDialog<AchievementsNotificationDialog>(
        {.AssetName = "UI/Dialogs/Achievements/AchievementsNotificationDialog",
         .IsSystemDialog = true,
         .PlayCloseSound = false});
}

// Each round asks for the front of the list anew, so a notice that arrives meanwhile gets its
// banner in the same dialog. The loop relies on AchievementNotificationSeen to take the entry off,
// else the same banner would come again. An error ends the whole run, not just one banner.
ScreenTask AchievementsNotificationDialog::Play() {
    try {
        while (!IsClosed() && ShouldDisplay())
            co_await ShowBanner(ServiceLocator::Achievements->GetAchievementNotifications().front());
    } catch (const TaskCancelled&) {
        co_return;  // the dialog is gone
    } catch (const std::exception& error) {
        Logger("Zedoza.Game.AchievementsNotificationDialog").Error("A banner failed: ", error.what());
    }
    Close();  // left open, it would hold the battle and every touch
}

ScreenTask AchievementsNotificationDialog::ShowBanner(std::int32_t etid) {
    // The etid is a copy, as its entry may leave the list during this wait.
    co_await ServiceLocator::Achievements->AchievementNotificationSeen(etid);
    const auto& presentation = ComponentsOf(*GameState::Player, etid).achievement().presentation();
    notifIcon_ = ToQt(presentation.icon().path());
    notifName_ = QLoc::alize(presentation.name());
    isIn_ = true;
    emit changed();
    // With 300 ms of animation and 2000 of stay, the banner starts to leave after 2300 and the
    // next may come at 2600, so icon and name don't change while it is still moving out.
    co_await Delay(std::chrono::milliseconds(notifAnimDuration_ + notifStayDuration_));
    isIn_ = false;
    emit changed();
    co_await Delay(std::chrono::milliseconds(notifAnimDuration_));
}

}

#include "moc_achievement_notices.cpp"
