#include "presentation/sound_manager.h"

#include <QAudioDevice>
#include <QMediaDevices>
#include <QSoundEffect>
#include <QUrl>
#include <algorithm>

#include "common/text.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/tasks.h"

namespace Zedoza::Game {

// Of one clip at a time; the next one restarts the oldest.
constexpr std::size_t MostVoices = 4;

static std::unique_ptr<QSoundEffect> Load(const std::string& path) {
    const auto file = FindResource(path, ".wav");
    if (!file) return nullptr;
    auto sound = std::make_unique<QSoundEffect>();
    sound->setSource(QUrl::fromLocalFile(QString::fromStdString(file->string())));
    return sound;
}

SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

void SoundManager::Init() {
    musicVolumeChanges_ =
        ServiceLocator::Preferences->OnMusicVolumeChanged.Subscribe([this](float) { SyncMusicVolume(); });
    devices_ = std::make_unique<QMediaDevices>();
    QObject::connect(devices_.get(), &QMediaDevices::audioOutputsChanged,
                     [this] { OnDeviceMuteStateChanged.Raise(IsDeviceMuted()); });
}

void SoundManager::TearDown() {
    musicVolumeChanges_ = {};
    devices_.reset();
    music_.reset();
    voices_.clear();
}

void SoundManager::PlayClip(std::string_view clipName, float delay) {
    if (delay > 0)
        return TaskExtensions::WrapErrors(PlayLater(weak_from_this(), std::string(clipName), delay));
    if (isMuted_ || IsDeviceMuted()) return;

    // In front is the one that started first.
    auto& voices = voices_.try_emplace(std::string(clipName)).first->second;
    if (voices.empty() || (voices.front()->isPlaying() && voices.size() < MostVoices)) {
        auto sound = Load(Text("Sounds/", clipName));
        if (!sound) return;
        voices.push_back(std::move(sound));
    } else {
        std::ranges::rotate(voices, voices.begin() + 1);
    }
    voices.back()->setVolume(ServiceLocator::Preferences->SoundVolume());
    voices.back()->play();
}

QCoro::Task<> SoundManager::PlayLater(std::weak_ptr<SoundManager> manager, std::string clipName,
                                      float delay) {
    co_await Delay(std::chrono::milliseconds(static_cast<int>(delay * 1000)));
    if (const auto self = manager.lock()) self->PlayClip(clipName);
}

void SoundManager::StopSound(std::string_view clipName) {
    if (const auto voices = voices_.find(clipName); voices != voices_.end())
        for (const auto& sound : voices->second) sound->stop();
}

void SoundManager::SwitchBGM(std::string_view songName) {
    music_ = IsDeviceMuted() ? nullptr : Load(Text("Sounds/", songName));
    if (!music_) return;
    music_->setLoopCount(QSoundEffect::Infinite);
    music_->setMuted(isMuted_);
    SyncMusicVolume();
    music_->play();
}

bool SoundManager::IsDeviceMuted() const { return QMediaDevices::defaultAudioOutput().isNull(); }

void SoundManager::SetMuted(bool isMuted) {
    isMuted_ = isMuted;
    if (music_) music_->setMuted(isMuted);
    for (const auto& [clipName, voices] : voices_)
        for (const auto& sound : voices) sound->setMuted(isMuted);
}

void SoundManager::SyncMusicVolume() {
    if (music_) music_->setVolume(ServiceLocator::Preferences->MusicVolume());
}

}
