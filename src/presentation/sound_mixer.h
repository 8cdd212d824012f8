#pragma once

#include <atomic>
#include <filesystem>
#include <map>
#include <memory>
#include <vector>

#include "presentation/sound_output.h"

namespace Zedoza::Game {

// What plays right now. It lives on the sounds' thread, so the game posts there what it wants of it; whoever
// drops the last reference need not care.
class SoundMixer {
public:
    static std::shared_ptr<SoundMixer> Make();

    void Play(const std::filesystem::path& file, float volume);
    void Stop(const std::filesystem::path& file);
    void PlayMusic(const std::filesystem::path& song);  // over and over
    void SetMusicVolume(float volume);
    void SetMuted(bool isMuted);    // plays on unheard
    void SetPaused(bool isPaused);  // the music stands still, and clips are dropped; so it begins
    // A sound server may end and start anew, and tells nobody. So this wants to be called every now and then.
    void KeepPlaying();

    bool HasOutput() const { return hasOutput_; }  // answers any thread; true until it is known

private:
    // OpenAL's names for them, which end with the output.
    struct Clip {
        void Stop() const;

        unsigned samples = 0;          // none if they can't be read
        std::vector<unsigned> voices;  // in front is the one that started first
    };

    SoundMixer() = default;
    ~SoundMixer() = default;

    void StartMusic();
    void EndMusic();

    std::unique_ptr<SoundOutput> output_;  // null without a sound server
    std::map<std::filesystem::path, Clip> clips_;
    std::filesystem::path song_;  // waits for an output if there is none; may be empty
    unsigned music_ = 0, musicSamples_ = 0;
    float musicVolume_ = 1;
    bool isMuted_ = false;
    bool isPaused_ = true;
    std::atomic<bool> hasOutput_ = true;
};

}
