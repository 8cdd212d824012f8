#include "play/game_test.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"

using namespace Zedoza::Game;

using SettingsDialogTest = GameTest;

TEST_F(SettingsDialogTest, SetsSoundMusicAndHaptics) {
    Open();
    PlayerPreferencesManager& preferences = *ServiceLocator::Preferences;
    preferences.SetSoundVolume(0);
    preferences.SetMusicVolume(0.6f);
    preferences.SetHapticsEnabled(true);
    Tap("settingsButton");
    Picture("Settings");

    Tap("soundSwitch");
    Tap("musicSwitch");
    EXPECT_EQ(preferences.SoundVolume(), 1);
    EXPECT_EQ(preferences.MusicVolume(), 0);
    Tap("musicSwitch");
    EXPECT_FLOAT_EQ(preferences.MusicVolume(), 0.6f) << "the volume comes back";

    Tap("soundSlider");
    EXPECT_NEAR(preferences.SoundVolume(), 0.5, 0.02);

    Tap("hapticsSwitch");
    EXPECT_FALSE(preferences.HapticsEnabled());
    Tap("hapticsSwitch");
    EXPECT_TRUE(preferences.HapticsEnabled());
}
