#include "settings/settings_dialog.h"

#include "player/sample_content.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/environment.h"
#include "runtime/game_state.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;

class SettingsDialogTest : public ScreenTest {
protected:
    SettingsDialogTest() {
        Environment::Load();
        ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();
        GameState::Player = Player::Create(Zedoza::DeviceClock::Current().UtcNow(), 7);
    }
    ~SettingsDialogTest() override {
        GameState::Player = nullptr;
        ServiceLocator::Preferences = nullptr;
        Environment::Current = nullptr;
    }

    static PlayerPreferencesManager& Preferences() { return *ServiceLocator::Preferences; }
};

TEST_F(SettingsDialogTest, MutesAndBringsBackTheVolume) {
    Preferences().SetSoundVolume(0);
    Preferences().SetMusicVolume(0.6f);
    SettingsDialog::Display();
    Step(0.5);

    Tap("soundSwitch");
    Tap("musicSwitch");
    EXPECT_EQ(Preferences().SoundVolume(), 1);
    EXPECT_EQ(Preferences().MusicVolume(), 0);

    Tap("musicSwitch");
    EXPECT_FLOAT_EQ(Preferences().MusicVolume(), 0.6f);
}

TEST_F(SettingsDialogTest, SetsTheVolumeWhereTheSliderIsTouched) {
    Preferences().SetSoundVolume(1);
    SettingsDialog::Display();
    Step(0.5);
    Tap("soundSlider");
    EXPECT_NEAR(Preferences().SoundVolume(), 0.5, 0.02);
}

TEST_F(SettingsDialogTest, SwitchesHaptics) {
    Preferences().SetHapticsEnabled(true);
    SettingsDialog::Display();
    Step(0.5);
    Tap("hapticsSwitch");
    EXPECT_FALSE(Preferences().HapticsEnabled());
    Tap("hapticsSwitch");
    EXPECT_TRUE(Preferences().HapticsEnabled());
}
