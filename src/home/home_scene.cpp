/*
 * Starts the music and the greeting once the village is displayed, and takes its buttons to the
 * battle or the settings.
 */
#include "home/home_scene.h"

#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "prompts/village_greeting.h"
#include "runtime/service_locator.h"
#include "settings/settings_dialog.h"
#include "ui/scene_loading.h"

namespace Zedoza::Game {

static const QmlType<HomeScene> registered;

QCoro::Task<> HomeScene::OnDisplayed() {
    // Without a sound service the greeting still plays.
    if (const auto sound = ServiceLocator::Sound) sound->SwitchBGM(SoundManager::BGM_Main);
    VillageGreeting::Play(*this);
    co_return;
}

// Escape comes here as well.
void HomeScene::OnBattleClicked() { GoToScene("GameScene"); }

void HomeScene::OnSettingsClicked() { TaskExtensions::WrapErrors(SettingsDialog::Display()); }

}

#include "moc_home_scene.cpp"
