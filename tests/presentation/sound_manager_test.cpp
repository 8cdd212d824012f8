/*
 * Takes SoundManager through its whole life, from Init to TearDown, while the sound thread is held
 * up. There are no expectations: the test passes by reaching its end without a hang or a crash.
 */
#include "presentation/sound_manager.h"

#include <QCoreApplication>
#include <future>
#include <gtest/gtest.h>

#include "presentation/sound_thread.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// Build machines have no sound card; on any machine, neither what is missing nor a sound server that doesn't
// answer may stop the game.
TEST(SoundManager, StaysSilentWithoutServerCardOrClip) {
    std::promise<void> answer;
    // Keeps the sound thread waiting until the promise is fulfilled near the end, so a call below
    // that waited for that thread would hang the test. The future is shared because a plain one
    // would make the lambda impossible to copy.
    SoundThread::Post([server = answer.get_future().share()] { server.wait(); });
    DevicePreferences::Open({});
    ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();
    const auto sound = std::make_shared<SoundManager>();
    sound->Init();
    sound->SetAway(false);
    sound->SwitchBGM(SoundManager::BGM_Game);
    for (int i = 0; i < 10; ++i) sound->PlayClip("TowerPlace");
    sound->PlayClip("NoSuchClip");
    sound->PlayClip("../../Environment/settings");
    sound->Mute();
    sound->PlayClip("TowerMerge");
    sound->Unmute();
    ServiceLocator::Preferences->SetMusicVolume(0);
    sound->StopSound("TowerPlace");
    QCoreApplication::processEvents();
    sound->TearDown();
    // Comes after TearDown, which therefore has to return while the sound thread is still stuck.
    answer.set_value();
    ServiceLocator::Preferences->SetMusicVolume(1);
    ServiceLocator::Preferences.reset();
}
