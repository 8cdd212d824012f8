/*
 * Gives the player's choices typed access to DevicePreferences, where they are stored by key, and
 * tells listeners of changes. This class keeps no copy of a value, so each getter reads the store
 * and supplies the default if nothing is there. Setters store first and notify afterwards, so a
 * listener that calls the getter sees the new value. They change memory only, until Save writes
 * the file.
 */
#include "runtime/device/player_preferences_manager.h"

#include "runtime/device/device_preferences.h"

namespace Zedoza::Game {

// The keys are the stored format.
constexpr std::string_view MusicVolumeKey = "MusicVolume";
constexpr std::string_view SoundVolumeKey = "SoundVolume";
constexpr std::string_view HapticsKey = "Haptics";
constexpr std::string_view AutoMergeKey = "AutoMerge";
constexpr std::string_view LocaleKey = "Locale";
constexpr std::string_view DebugMergeLevelRotationKey = "DebugRotationMergeLevel";
constexpr std::string_view DebugTestModeKey = "DebugTestMode";

// Switches are stored as the integers 1 and 0, as the store has no kind for booleans. Nothing
// stored, or a value of another kind, gives `missing`.
static bool IsOn(std::string_view key, bool missing) {
    return DevicePreferences::Get(key, missing ? 1 : 0) > 0;
}
static void Switch(std::string_view key, bool isOn) { DevicePreferences::Set(key, isOn ? 1 : 0); }

float PlayerPreferencesManager::MusicVolume() const { return DevicePreferences::Get(MusicVolumeKey, 1.0f); }
// Raises the event even if the volume is the same as before, and stores the number as given, so
// the caller keeps it within 0 to 1.
void PlayerPreferencesManager::SetMusicVolume(float volume) {
    DevicePreferences::Set(MusicVolumeKey, volume);
    OnMusicVolumeChanged.Raise(volume);
}

float PlayerPreferencesManager::SoundVolume() const { return DevicePreferences::Get(SoundVolumeKey, 1.0f); }
void PlayerPreferencesManager::SetSoundVolume(float volume) {
    DevicePreferences::Set(SoundVolumeKey, volume);
    OnSFXVolumeChanged.Raise(volume);
}

bool PlayerPreferencesManager::HapticsEnabled() const { return IsOn(HapticsKey, true); }
void PlayerPreferencesManager::SetHapticsEnabled(bool isEnabled) { Switch(HapticsKey, isEnabled); }

bool PlayerPreferencesManager::AutoMergeEnabled() const { return IsOn(AutoMergeKey, true); }
void PlayerPreferencesManager::SetAutoMergeEnabled(bool isEnabled) { Switch(AutoMergeKey, isEnabled); }

std::string PlayerPreferencesManager::Locale() const {
    return HasLocaleSet() ? DevicePreferences::Get(LocaleKey, "") : std::string(DefaultLocale);
}
void PlayerPreferencesManager::SetLocale(std::string locale) {
    // Read before it is overwritten, and straight from the store: a first choice of "pt-BR" passes
    // an empty old locale, not "en-US".
    const std::string oldLocale = DevicePreferences::Get(LocaleKey, "");
    DevicePreferences::Set(LocaleKey, locale);
    if (OnLocaleSet) OnLocaleSet(locale, oldLocale);
}
bool PlayerPreferencesManager::HasLocaleSet() const { return !DevicePreferences::Get(LocaleKey, "").empty(); }

bool PlayerPreferencesManager::DebugMergeLevelRotationEnabled() const {
    return IsOn(DebugMergeLevelRotationKey, false);
}
void PlayerPreferencesManager::SetDebugMergeLevelRotationEnabled(bool isEnabled) {
    // An unchanged state is neither stored nor announced. Turning it off when nothing is stored
    // ends here too, as the default is off.
    if (isEnabled == DebugMergeLevelRotationEnabled()) return;
    Switch(DebugMergeLevelRotationKey, isEnabled);
    OnDebugMergeLevelRotationChanged.Raise(isEnabled);
}

bool PlayerPreferencesManager::DebugTestModeEnabled() const { return IsOn(DebugTestModeKey, false); }
void PlayerPreferencesManager::SetDebugTestModeEnabled(bool isEnabled) {
    if (isEnabled == DebugTestModeEnabled()) return;
    Switch(DebugTestModeKey, isEnabled);
    OnDebugTestModeChanged.Raise(isEnabled);
}

void PlayerPreferencesManager::Save() { DevicePreferences::Save(); }

}
