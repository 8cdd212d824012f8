#pragma once

#include <QCoroTask>
#include <filesystem>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "common/subscription.h"

namespace Zedoza::Game {

class SoundMixer;

// Plays assets/Sounds/<clip>.wav, and one of them as music, over and over. Without a sound card, or
// without the file, it stays silent.
class SoundManager : public std::enable_shared_from_this<SoundManager> {
public:
    static constexpr std::string_view BGM_Main = "MainTheme";
    static constexpr std::string_view BGM_Game = "GameTheme_01";

    SoundManager();
    ~SoundManager();

    void Init();
    void TearDown();

    // At the player's sound volume of the moment it starts; the delay runs in real time.
    void PlayClip(std::string_view clipName, float delay = 0);  // seconds
    void PlayAsMade(std::string_view clipName);  // whatever the player's volume; for developers
    void StopSound(std::string_view clipName);
    void SwitchBGM(std::string_view songName);

    // Everything, as a full-screen ad wants it. One Unmute undoes any number of Mutes.
    void Mute() { SetMuted(true); }
    void Unmute() { SetMuted(false); }
    bool IsMuted() const { return isMuted_; }

    // While nobody sees the game it is silent, and its music waits. So it begins.
    void SetAway(bool isAway);

    bool IsDeviceMuted() const;
    Subscribers<bool> OnDeviceMuteStateChanged;

private:
    struct Clip {
        std::filesystem::path file;                                   // empty if there is none
        double startedAt = -std::numeric_limits<double>::infinity();  // seconds since start
    };

    template <class Wish>
    void Ask(Wish wish);  // of the mixer; nobody waits for it
    static QCoro::Task<> WatchOutput(std::weak_ptr<SoundManager> manager);
    static QCoro::Task<> PlayLater(std::weak_ptr<SoundManager> manager, std::string clipName, float delay);
    void SetMuted(bool isMuted);
    void SyncMusicVolume();

    std::map<std::string, Clip, std::less<>> clips_;  // by name
    std::shared_ptr<SoundMixer> mixer_;
    Subscription musicVolumeChanges_;
    bool isMuted_ = false;
    bool isAway_ = true;
};

}
