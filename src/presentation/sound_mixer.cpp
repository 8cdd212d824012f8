/*
 * Plays clips and one looping song on an output that may be missing or break off. SetPaused and
 * PlayMusic both end in KeepPlaying, which replaces a lost output and starts the song if it isn't
 * sounding. Song, volume and muting are kept in members, so that a new output can be brought to
 * the same state. Until SetPaused(false) is called, no output is opened.
 */
#include "presentation/sound_mixer.h"

#include <AL/al.h>
#include <algorithm>
#include <utility>

#include "presentation/sound_file.h"
#include "presentation/sound_thread.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SoundMixer");

// Of one clip at a time; the next one restarts the oldest.
constexpr std::size_t MostVoices = 4;

static ALuint LoadSamples(const std::filesystem::path& file) {
    const auto sound = ReadSoundFile(file);
    if (!sound) {
        log.Error("This sound can't be read: ", file.string());
        return 0;
    }
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, sound->format, sound->samples.data(), static_cast<ALsizei>(sound->samples.size()),
                 static_cast<ALsizei>(sound->samplesPerSecond));
    return buffer;
}

static ALuint MakeVoice(ALuint samples) {
    ALuint voice = 0;
    alGenSources(1, &voice);
    alSourcei(voice, AL_BUFFER, static_cast<ALint>(samples));
    return voice;
}

static bool IsPlaying(ALuint voice) {
    ALint state = AL_INITIAL;
    alGetSourcei(voice, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

std::shared_ptr<SoundMixer> SoundMixer::Make() {
    return {new SoundMixer, [](SoundMixer* mixer) { SoundThread::Post([mixer] { delete mixer; }); }};
}

void SoundMixer::Play(const std::filesystem::path& file, float volume) {
    if (!output_ || isPaused_) return;
    const auto [entry, isNew] = clips_.try_emplace(file);
    auto& [samples, voices] = entry->second;
    // An unreadable file keeps its entry with 0, so it isn't read again until KeepPlaying drops
    // the clips.
    if (isNew) samples = LoadSamples(file);
    if (samples == 0) return;
    // All voices of a clip are equally long, so while the front one plays, none is free. With A,
    // B, C, D sounding, a fifth call turns them to B, C, D, A and starts A anew.
    if (voices.empty() || (IsPlaying(voices.front()) && voices.size() < MostVoices))
        voices.push_back(MakeVoice(samples));
    else std::ranges::rotate(voices, voices.begin() + 1);
    alSourcef(voices.back(), AL_GAIN, volume);
    alSourcePlay(voices.back());
}

void SoundMixer::Stop(const std::filesystem::path& file) {
    if (const auto clip = clips_.find(file); clip != clips_.end()) clip->second.Stop();
}

void SoundMixer::Clip::Stop() const {
    for (const ALuint voice : voices) alSourceStop(voice);
}

void SoundMixer::PlayMusic(const std::filesystem::path& song) {
    if (std::exchange(song_, song) == song) return;
    if (output_) EndMusic();
    KeepPlaying();
}

void SoundMixer::EndMusic() {
    // The voice goes first, as OpenAL won't delete a buffer that a source still uses.
    alDeleteSources(1, &music_);
    alDeleteBuffers(1, &musicSamples_);
    music_ = musicSamples_ = 0;
}

void SoundMixer::StartMusic() {
    musicSamples_ = LoadSamples(song_);
    // Forgotten, else each KeepPlaying would try the file again.
    if (musicSamples_ == 0) return song_.clear();
    music_ = MakeVoice(musicSamples_);
    alSourcei(music_, AL_LOOPING, AL_TRUE);
    alSourcef(music_, AL_GAIN, musicVolume_);
    alSourcePlay(music_);
}

void SoundMixer::SetMusicVolume(float volume) {
    musicVolume_ = volume;
    if (music_) alSourcef(music_, AL_GAIN, volume);
}

void SoundMixer::SetMuted(bool isMuted) {
    isMuted_ = isMuted;
    if (output_) alListenerf(AL_GAIN, isMuted ? 0 : 1);
}

void SoundMixer::SetPaused(bool isPaused) {
    isPaused_ = isPaused;
    for (const auto& [file, clip] : clips_) clip.Stop();
    if (output_) output_->SetPaused(isPaused);
    KeepPlaying();
}

void SoundMixer::KeepPlaying() {
    if (isPaused_) return;
    if (output_ && !output_->IsConnected()) {
        output_.reset();
        clips_.clear();
        // These names ended with the device, so they are forgotten, not deleted; the 0 lets the
        // song start again below.
        music_ = musicSamples_ = 0;
    }
    if (!output_) {
        output_ = SoundOutput::Open();
        // A new context's listener has full gain, so muting must be repeated.
        SetMuted(isMuted_);
    }
    hasOutput_ = output_ != nullptr;
    if (output_ && !music_ && !song_.empty()) StartMusic();
}

}
