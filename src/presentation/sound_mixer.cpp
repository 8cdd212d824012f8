#include "presentation/sound_mixer.h"

#include <QAudioDevice>
#include <QMediaDevices>
#include <QSoundEffect>
#include <algorithm>

#include "presentation/sound_thread.h"

namespace Zedoza::Game {

// Of one clip at a time; the next one restarts the oldest.
constexpr std::size_t MostVoices = 4;

// Qt asks for the output as soon as what is to be played has loaded, and if that output has gone meanwhile,
// it waits for good. So none is played before, and none for an output that is no longer the player's.
static void PlayOnceLoaded(QSoundEffect& sound) {
    if (sound.isLoaded()) return sound.play();
    QObject::connect(&sound, &QSoundEffect::loadedChanged, &sound, [&sound] {
        if (sound.isLoaded() && sound.audioDevice() == QMediaDevices::defaultAudioOutput()) sound.play();
    });
}

SoundMixer::SoundMixer() = default;
SoundMixer::~SoundMixer() = default;

std::shared_ptr<SoundMixer> SoundMixer::Make() {
    return {new SoundMixer, [](SoundMixer* mixer) { SoundThread::Post([mixer] { delete mixer; }); }};
}

// Null without a sound card.
SoundMixer::Sound SoundMixer::Load(const QUrl& file) const {
    const QAudioDevice output = QMediaDevices::defaultAudioOutput();
    if (output.isNull()) return nullptr;
    auto sound =
        std::make_unique<QSoundEffect>(output);  // else Qt takes the first one, whatever the player uses
    sound->setSource(file);
    sound->setMuted(isMuted_);
    return sound;
}

void SoundMixer::Play(const QUrl& clip, float volume) {
    FollowOutput();
    std::vector<Sound>& voices = clips_[clip];
    if (voices.empty() || (voices.front()->isPlaying() && voices.size() < MostVoices)) {
        Sound sound = Load(clip);
        if (!sound) return;
        voices.push_back(std::move(sound));
    } else {
        std::ranges::rotate(voices, voices.begin() + 1);
    }
    voices.back()->setVolume(volume);
    PlayOnceLoaded(*voices.back());
}

void SoundMixer::Stop(const QUrl& clip) { clips_.erase(clip); }

void SoundMixer::PlayMusic(const QUrl& song) {
    if (std::exchange(song_, song) == song) return;
    music_.reset();
    FollowOutput();
}

void SoundMixer::StartMusic() {
    music_ = Load(song_);
    if (!music_) return;
    music_->setLoopCount(QSoundEffect::Infinite);
    music_->setVolume(musicVolume_);
    PlayOnceLoaded(*music_);
}

void SoundMixer::SetMusicVolume(float volume) {
    musicVolume_ = volume;
    if (music_) music_->setVolume(volume);
}

void SoundMixer::SetMuted(bool isMuted) {
    isMuted_ = isMuted;
    if (music_) music_->setMuted(isMuted);
    for (const auto& [clip, voices] : clips_)
        for (const Sound& sound : voices) sound->setMuted(isMuted);
}

void SoundMixer::KeepMusicPlaying() {
    if (music_ && music_->status() != QSoundEffect::Loading && !music_->isPlaying()) music_.reset();
    FollowOutput();
}

// A sound stays with the output that it was made for. Played after that one is gone, it may never return.
void SoundMixer::FollowOutput() {
    const QByteArray outputId = QMediaDevices::defaultAudioOutput().id();
    hasOutput_ = !outputId.isEmpty();
    if (std::exchange(outputId_, outputId) != outputId) {
        clips_.clear();
        music_.reset();
    }
    if (!music_ && !song_.isEmpty()) StartMusic();
}

}
