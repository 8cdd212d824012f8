#pragma once

#include <QByteArray>
#include <QCoroTask>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "common/subscription.h"

class QMediaDevices;
class QSoundEffect;

namespace Zedoza::Game {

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
    void StopSound(std::string_view clipName);
    void SwitchBGM(std::string_view songName);

    // Everything, as a full-screen ad wants it. One Unmute undoes any number of Mutes.
    void Mute() { SetMuted(true); }
    void Unmute() { SetMuted(false); }
    bool IsMuted() const { return isMuted_; }

    bool IsDeviceMuted() const;
    Subscribers<bool> OnDeviceMuteStateChanged;

private:
    struct Clip {
        std::vector<std::unique_ptr<QSoundEffect>> voices;  // in front is the one that started first
        double startedAt = -std::numeric_limits<double>::infinity();  // seconds since start
    };

    void FollowOutput();
    static QCoro::Task<> KeepMusicPlaying(std::weak_ptr<SoundManager> manager);
    static QCoro::Task<> PlayLater(std::weak_ptr<SoundManager> manager, std::string clipName, float delay);
    void SetMuted(bool isMuted);
    void SyncMusicVolume();

    std::map<std::string, Clip, std::less<>> clips_;  // by name
    QByteArray outputId_;                             // empty without one
    std::string song_;                                // waits for a sound device if there is none
    std::unique_ptr<QSoundEffect> music_;
    std::unique_ptr<QMediaDevices> devices_;
    Subscription musicVolumeChanges_;
    bool isMuted_ = false;
};

}
