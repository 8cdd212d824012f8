/*
 * Checks that a player's choices are kept on disk and that damaged contents fall back to defaults.
 * The preferences manager works on DevicePreferences, which is shared by the process and bound to
 * one file at a time. Each test binds it to a file in its own temporary folder, and opening that
 * file again plays the part of a restart.
 */
#include "runtime/device/device_preferences.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "runtime/device/player_preferences_manager.h"

using namespace Zedoza;
using namespace Zedoza::Game;

struct DevicePreferencesTest : testing::Test {
    QTemporaryDir folder;
    // Built from the folder's path, so it must stay declared after the folder.
    const std::filesystem::path file =
        std::filesystem::path(folder.path().toStdString()) / "preferences.json";
    PlayerPreferencesManager preferences;

    void SetUp() override { DevicePreferences::Open(file); }
    // Lets go of the file while the folder still exists, since members are destroyed only after
    // TearDown.
    void TearDown() override { DevicePreferences::Open({}); }
};

TEST_F(DevicePreferencesTest, ChoicesSurviveARestart) {
    EXPECT_EQ(preferences.MusicVolume(), 1);
    EXPECT_TRUE(preferences.HapticsEnabled());
    EXPECT_FALSE(preferences.DebugTestModeEnabled());
    EXPECT_FALSE(preferences.HasLocaleSet());
    EXPECT_EQ(preferences.Locale(), "en-US");

    preferences.SetMusicVolume(0.3f);
    preferences.SetHapticsEnabled(false);
    preferences.SetLocale("fr");
    preferences.Save();
    DevicePreferences::Open(file);

    EXPECT_EQ(preferences.MusicVolume(), 0.3f);
    EXPECT_FALSE(preferences.HapticsEnabled());
    EXPECT_EQ(preferences.Locale(), "fr");
    // An empty locale counts as none chosen, so the default comes back.
    preferences.SetLocale("");
    EXPECT_EQ(preferences.Locale(), "en-US");
}

TEST_F(DevicePreferencesTest, AnUnreadableFileIsPutAsideAndReplaced) {
    // The JSON breaks off in the middle of a number, as after an interrupted write. Opening it
    // moves the file to a name ending in ".unreadable" and starts from defaults, so the next Save
    // can write a sound one.
    GameFile::WriteAllText(file, "{\"MusicVolume\": 0.");
    DevicePreferences::Open(file);
    EXPECT_EQ(preferences.MusicVolume(), 1);
    EXPECT_TRUE(GameFile::ExistsWithLength(file.string() + ".unreadable"));

    preferences.SetMusicVolume(0.5f);
    preferences.Save();
    DevicePreferences::Open(file);
    EXPECT_EQ(preferences.MusicVolume(), 0.5f);
}

TEST_F(DevicePreferencesTest, AValueOfAnotherKindCountsAsMissing) {
    // The JSON itself is valid here, so only the single values are refused: the text gives the
    // default volume of 1, and the number leaves the locale unset.
    GameFile::WriteAllText(file, R"({"MusicVolume": "loud", "Haptics": 2, "Locale": 7})");
    DevicePreferences::Open(file);
    EXPECT_EQ(preferences.MusicVolume(), 1);
    EXPECT_TRUE(preferences.HapticsEnabled());
    EXPECT_FALSE(preferences.HasLocaleSet());
}

TEST_F(DevicePreferencesTest, VolumesTellEachWriteAndSwitchesEachChange) {
    std::vector<float> volumes;
    std::vector<bool> switches;
    const auto volume =
        preferences.OnMusicVolumeChanged.Subscribe([&](float value) { volumes.push_back(value); });
    const auto change =
        preferences.OnDebugTestModeChanged.Subscribe([&](bool value) { switches.push_back(value); });
    // The second round writes the same values again. The volume is announced both times, the
    // switch only when it turns from false to true.
    for (int i = 0; i < 2; ++i) {
        preferences.SetMusicVolume(0.5f);
        preferences.SetDebugTestModeEnabled(true);
    }
    EXPECT_EQ(volumes, (std::vector{0.5f, 0.5f}));
    EXPECT_EQ(switches, std::vector{true});
}
