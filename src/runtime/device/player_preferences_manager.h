#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "common/subscription.h"

namespace Zedoza::Game {

// What a player chose for this device: sound, touch, language.
class PlayerPreferencesManager {
public:
    static constexpr std::string_view DefaultLocale = "en-US";

    float MusicVolume() const;  // 0 to 1
    void SetMusicVolume(float volume);
    Subscribers<float> OnMusicVolumeChanged;

    float SoundVolume() const;  // 0 to 1
    void SetSoundVolume(float volume);
    Subscribers<float> OnSFXVolumeChanged;

    bool HapticsEnabled() const;
    void SetHapticsEnabled(bool isEnabled);

    bool AutoMergeEnabled() const;
    void SetAutoMergeEnabled(bool isEnabled);

    // Texts follow after the next start. The empty locale takes the choice back.
    std::string Locale() const;
    void SetLocale(std::string locale);
    bool HasLocaleSet() const;
    // Tells the device and the layout engine of a new choice; the root fills it.
    std::function<void(const std::string& locale, const std::string& oldLocale)> OnLocaleSet;

    // For developers.
    bool DebugMergeLevelRotationEnabled() const;
    void SetDebugMergeLevelRotationEnabled(bool isEnabled);
    Subscribers<bool> OnDebugMergeLevelRotationChanged;

    bool DebugTestModeEnabled() const;
    void SetDebugTestModeEnabled(bool isEnabled);
    Subscribers<bool> OnDebugTestModeChanged;

    void Save();
};

}
