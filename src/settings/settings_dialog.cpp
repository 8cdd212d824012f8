#include "settings/settings_dialog.h"

#include "player/player.h"
#include "presentation/haptics_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/device_clock.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/environment.h"
#include "runtime/game_state.h"
#include "runtime/logging/trace.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const QmlType<SettingsDialog> registered;

static PlayerPreferencesManager& Preferences() { return *ServiceLocator::Preferences; }

static void PlayHaptics(HapticsExpression expression) {
    if (const auto haptics = ServiceLocator::Haptics) haptics->PlayExpression(expression);
}

QCoro::Task<> SettingsDialog::Display() { return ShowDialog<SettingsDialog>("UI/Dialogs/SettingsDialog"); }

void SettingsDialog::Show() {
    Trace::LogOnce("Opened Settings Dialog");
    if (SoundVolume() > 0) restoreSoundVolume_ = SoundVolume();
    if (MusicVolume() > 0) restoreMusicVolume_ = MusicVolume();
}

void SettingsDialog::OnClosing() { Preferences().Save(); }

float SettingsDialog::SoundVolume() const { return Preferences().SoundVolume(); }
float SettingsDialog::MusicVolume() const { return Preferences().MusicVolume(); }
bool SettingsDialog::IsHapticsOn() const { return Preferences().HapticsEnabled(); }

QString SettingsDialog::PlayerId() const { return QString::number(GameState::Player->Id()); }

QString SettingsDialog::AppVersion() const {
    return QString::fromStdString(Environment::Current->AppVersion.ToVersionString());
}

void SettingsDialog::SetSoundVolume(float volume) {
    Preferences().SetSoundVolume(volume);
    emit changed();
}

void SettingsDialog::SetMusicVolume(float volume) {
    Preferences().SetMusicVolume(volume);
    emit changed();
}

void SettingsDialog::OnSoundSliderVolumeChanged(float volume) {
    constexpr double SoundClipRepeatTime = 0.3;  // seconds
    SetSoundVolume(volume);
    const double now = DeviceClock::Current().SecondsSinceStart();
    if (now - lastClipTime_ <= SoundClipRepeatTime) return;
    lastClipTime_ = now;
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip("ButtonClick");
}

void SettingsDialog::OnSoundIconClicked() {
    restoreSoundVolume_ = SoundVolume();
    SetSoundVolume(0);
}

void SettingsDialog::OnSoundMutedIconClicked() { SetSoundVolume(restoreSoundVolume_); }

void SettingsDialog::OnMusicSliderVolumeChanged(float volume) { SetMusicVolume(volume); }

void SettingsDialog::OnMusicIconClicked() {
    restoreMusicVolume_ = MusicVolume();
    SetMusicVolume(0);
}

void SettingsDialog::OnMusicMutedIconClicked() { SetMusicVolume(restoreMusicVolume_); }

void SettingsDialog::OnHapticsOnClicked() {
    Trace::LogOnce("Toggled Haptics Off");
    PlayHaptics(HapticsExpression::NotificationFailure);  // as long as they can be felt
    Preferences().SetHapticsEnabled(false);
    emit changed();
}

void SettingsDialog::OnHapticsOffClicked() {
    Trace::LogOnce("Toggled Haptics On");
    Preferences().SetHapticsEnabled(true);
    PlayHaptics(HapticsExpression::NotificationSuccess);
    emit changed();
}

}

#include "moc_settings_dialog.cpp"
