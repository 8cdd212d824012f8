/*
 * Takes the game's wishes for clips and music and posts them to the sound thread, where a
 * SoundMixer carries them out. Init makes the mixer and has to come first, since Ask drops wishes
 * without one; TearDown lets go of it. PlayClip keeps each clip's file and last start, so that
 * quick repeats are dropped or softened. A watcher started by Init keeps the output going and
 * reports when the device becomes muted or audible.
 */
#include "presentation/sound_manager.h"

#include <algorithm>
#include <cmath>

#include "common/texts/text.h"
#include "presentation/sound_mixer.h"
#include "presentation/sound_thread.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SoundManager");

// Ten towers shall be a patter, not a drum: the sooner a clip comes again, the softer it is.
static float LoudnessAfter(double pause) {
    constexpr double fullPause = 0.5;  // seconds
    constexpr double softest = 0.35;
    // A pause of 0.25 seconds is half of the full one and gives 0.35 + 0.65 * 0.5 = 0.675; from
    // half a second on it is 1.
    return static_cast<float>(std::min(1.0, std::lerp(softest, 1.0, pause / fullPause)));
}

// Empty, and an error line, when there is no such sound.
static std::filesystem::path FindSound(std::string_view name) {
    const auto file = FindResource(Text("Sounds/", name), ".wav");
    if (!file) log.Error("There is no sound ", name);
    return file.value_or(std::filesystem::path());
}

SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

void SoundManager::Init() {
    mixer_ = SoundMixer::Make();
    musicVolumeChanges_ =
        ServiceLocator::Preferences->OnMusicVolumeChanged.Subscribe([this](float) { SyncMusicVolume(); });
    // The subscription only tells of later changes, so the present volume is sent by hand.
    SyncMusicVolume();
    SwitchBGM(BGM_Game);
    // The manager must be owned by a shared_ptr by now; otherwise the weak pointer is empty and
    // the watch ends at its first look.
    TaskExtensions::WrapErrors(WatchOutput(weak_from_this()));
}

void SoundManager::TearDown() {
    musicVolumeChanges_ = {};
    mixer_.reset();
}

template <class Wish>
void SoundManager::Ask(Wish wish) {
    // Each wish carries its own pointer to the mixer, so one already posted can still run after
    // TearDown. It runs later and on another thread, so it must capture by value.
    if (mixer_) SoundThread::Post([mixer = mixer_, wish = std::move(wish)] { wish(*mixer); });
}

QCoro::Task<> SoundManager::WatchOutput(std::weak_ptr<SoundManager> manager) {
    constexpr std::chrono::seconds Pause{2};
    bool wasMuted = false;
    for (co_await Delay(Pause); const auto self = manager.lock(); co_await Delay(Pause)) {
        // After TearDown the watch ends at its next look.
        if (!self->mixer_) co_return;
        // Left out while the thread is behind, so that these don't pile up; the next round asks
        // again.
        if (!SoundThread::IsBehind()) self->Ask([](SoundMixer& mixer) { mixer.KeepPlaying(); });
        const bool isMuted = self->IsDeviceMuted();
        // Raised on changes only. The state starts as not muted, so a device that is muted at the
        // first look is reported.
        if (std::exchange(wasMuted, isMuted) != isMuted) self->OnDeviceMuteStateChanged.Raise(isMuted);
    }
}

void SoundManager::PlayClip(std::string_view clipName, float delay) {
    if (delay > 0)
        return TaskExtensions::WrapErrors(PlayLater(weak_from_this(), std::string(clipName), delay));
    if (isMuted_ || clipName.empty() || SoundThread::IsBehind()) return;

    const auto [entry, isNew] = clips_.try_emplace(std::string(clipName));
    auto& [file, startedAt] = entry->second;
    // An empty path is remembered too, so a missing clip is searched for and logged once.
    if (isNew) file = FindSound(clipName);
    if (file.empty()) return;

    constexpr double shortestPause = 0.05;  // seconds; what comes sooner is heard as one
    const double now = RealTime();
    // A dropped clip doesn't move startedAt. After a start at 10.00, one at 10.03 is dropped, and
    // one at 10.06 plays with a pause of 0.06 and a loudness of 0.428.
    if (now - startedAt < shortestPause) return;
    const float loudness = LoudnessAfter(now - std::exchange(startedAt, now));
    const float volume = ServiceLocator::Preferences->SoundVolume() * loudness;
    Ask([file, volume](SoundMixer& mixer) { mixer.Play(file, volume); });
}

QCoro::Task<> SoundManager::PlayLater(std::weak_ptr<SoundManager> manager, std::string clipName,
                                      float delay) {
    co_await Delay(std::chrono::milliseconds(static_cast<int>(delay * 1000)));
    // Muting, repeats and volume are judged now, when the clip is due, and not when it was asked
    // for. The weak pointer lets the manager go during the delay.
    if (const auto self = manager.lock()) self->PlayClip(clipName);
}

// Leaves out the checks for repeats and the player's sound volume that PlayClip applies.
void SoundManager::PlayAsMade(std::string_view clipName) {
    Ask([file = FindSound(clipName)](SoundMixer& mixer) { mixer.Play(file, 1); });
}

void SoundManager::StopSound(std::string_view clipName) {
    Ask([file = FindSound(clipName)](SoundMixer& mixer) { mixer.Stop(file); });
}

void SoundManager::SwitchBGM(std::string_view songName) {
    Ask([song = FindSound(songName)](SoundMixer& mixer) { mixer.PlayMusic(song); });
}

// Asks the mixer directly, since a posted wish could not return an answer. Without a mixer the
// device counts as not muted.
bool SoundManager::IsDeviceMuted() const { return mixer_ && !mixer_->HasOutput(); }

void SoundManager::SetMuted(bool isMuted) {
    // Kept here as well, so that PlayClip can drop clips before it posts anything.
    isMuted_ = isMuted;
    Ask([isMuted](SoundMixer& mixer) { mixer.SetMuted(isMuted); });
}

void SoundManager::SetAway(bool isAway) {
    if (std::exchange(isAway_, isAway) != isAway)
        Ask([isAway](SoundMixer& mixer) { mixer.SetPaused(isAway); });
}

void SoundManager::SyncMusicVolume() {
    // The preference is read here, on the caller's thread, and only the number goes to the sound
    // thread.
    Ask([volume = ServiceLocator::Preferences->MusicVolume()](SoundMixer& mixer) {
        mixer.SetMusicVolume(volume);
    });
}

}
