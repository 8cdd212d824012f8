#include "presentation/sound_manager.h"

#include <QAudioDevice>
#include <QMediaDevices>
#include <QSoundEffect>
#include <QUrl>
#include <algorithm>
#include <cmath>

#include "common/texts/text.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SoundManager");

// Of one clip at a time; the next one restarts the oldest.
constexpr std::size_t MostVoices = 4;

// Ten towers shall be a patter, not a drum: the sooner a clip comes again, the softer it is.
static float LoudnessAfter(double pause) {
    constexpr double fullPause = 0.5;  // seconds
    constexpr double softest = 0.35;
    return static_cast<float>(std::min(1.0, std::lerp(softest, 1.0, pause / fullPause)));
}

// Null without a sound card. A missing clip is told of even there.
static std::unique_ptr<QSoundEffect> Load(std::string_view name) {
    const auto file = FindResource(Text("Sounds/", name), ".wav");
    if (!file) log.Error("There is no sound ", name);
    const QAudioDevice output = QMediaDevices::defaultAudioOutput();
    if (!file || output.isNull()) return nullptr;
    auto sound =
        std::make_unique<QSoundEffect>(output);  // else Qt takes the first one, whatever the player uses
    sound->setSource(ResourceUrl(*file));
    return sound;
}

// Qt asks for the output as soon as what is to be played has loaded, and if that output has gone meanwhile, the
// game waits for good. So none is played before, and none for an output that is no longer the player's.
static void PlayOnceLoaded(QSoundEffect& sound) {
    if (sound.isLoaded()) return sound.play();
    QObject::connect(&sound, &QSoundEffect::loadedChanged, &sound, [&sound] {
        if (sound.isLoaded() && sound.audioDevice() == QMediaDevices::defaultAudioOutput()) sound.play();
    });
}

SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

void SoundManager::Init() {
    musicVolumeChanges_ =
        ServiceLocator::Preferences->OnMusicVolumeChanged.Subscribe([this](float) { SyncMusicVolume(); });
    song_ = BGM_Game;
    devices_ = std::make_unique<QMediaDevices>();
    QObject::connect(devices_.get(), &QMediaDevices::audioOutputsChanged, [this] { FollowOutput(); });
    FollowOutput();
    TaskExtensions::WrapErrors(KeepMusicPlaying(weak_from_this()));
}

// A sound stays with the output that it was made for. Played after that one is gone, it may never return.
void SoundManager::FollowOutput() {
    const QByteArray outputId = QMediaDevices::defaultAudioOutput().id();
    if (std::exchange(outputId_, outputId) == outputId && (music_ || outputId.isEmpty())) return;
    clips_.clear();
    music_.reset();
    SwitchBGM(song_);
    OnDeviceMuteStateChanged.Raise(IsDeviceMuted());
}

// Not every sound server tells of a change, and one that starts anew has forgotten the music.
QCoro::Task<> SoundManager::KeepMusicPlaying(std::weak_ptr<SoundManager> manager) {
    constexpr std::chrono::seconds Pause{2};
    for (co_await Delay(Pause); const auto self = manager.lock(); co_await Delay(Pause)) {
        if (!self->devices_) co_return;
        const auto& music = self->music_;
        if (music && music->status() != QSoundEffect::Loading && !music->isPlaying()) self->music_.reset();
        self->FollowOutput();
    }
}

void SoundManager::TearDown() {
    musicVolumeChanges_ = {};
    devices_.reset();
    music_.reset();
    clips_.clear();
}

void SoundManager::PlayClip(std::string_view clipName, float delay) {
    if (delay > 0)
        return TaskExtensions::WrapErrors(PlayLater(weak_from_this(), std::string(clipName), delay));
    if (isMuted_ || clipName.empty()) return;
    FollowOutput();

    constexpr double shortestPause = 0.05;  // seconds; what comes sooner is heard as one
    auto& [voices, startedAt] = clips_.try_emplace(std::string(clipName)).first->second;
    const double now = RealTime();
    if (now - startedAt < shortestPause) return;
    const float loudness = LoudnessAfter(now - std::exchange(startedAt, now));

    if (voices.empty() || (voices.front()->isPlaying() && voices.size() < MostVoices)) {
        auto sound = Load(clipName);
        if (!sound) return;
        voices.push_back(std::move(sound));
    } else {
        std::ranges::rotate(voices, voices.begin() + 1);
    }
    voices.back()->setVolume(ServiceLocator::Preferences->SoundVolume() * loudness);
    PlayOnceLoaded(*voices.back());
}

QCoro::Task<> SoundManager::PlayLater(std::weak_ptr<SoundManager> manager, std::string clipName,
                                      float delay) {
    co_await Delay(std::chrono::milliseconds(static_cast<int>(delay * 1000)));
    if (const auto self = manager.lock()) self->PlayClip(clipName);
}

void SoundManager::StopSound(std::string_view clipName) {
    if (const auto clip = clips_.find(clipName); clip != clips_.end()) clips_.erase(clip);
}

void SoundManager::SwitchBGM(std::string_view songName) {
    if (music_ && song_ == songName) return;
    song_ = songName;
    music_ = Load(song_);
    if (!music_) return;
    music_->setLoopCount(QSoundEffect::Infinite);
    music_->setMuted(isMuted_);
    SyncMusicVolume();
    PlayOnceLoaded(*music_);
}

bool SoundManager::IsDeviceMuted() const { return QMediaDevices::defaultAudioOutput().isNull(); }

void SoundManager::SetMuted(bool isMuted) {
    isMuted_ = isMuted;
    if (music_) music_->setMuted(isMuted);
    for (const auto& [clipName, clip] : clips_)
        for (const auto& sound : clip.voices) sound->setMuted(isMuted);
}

void SoundManager::SyncMusicVolume() {
    if (music_) music_->setVolume(ServiceLocator::Preferences->MusicVolume());
}

}
