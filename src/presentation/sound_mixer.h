#pragma once

#include <QByteArray>
#include <QUrl>
#include <atomic>
#include <map>
#include <memory>
#include <vector>

class QSoundEffect;

namespace Zedoza::Game {

// What plays right now. It lives on the sounds' thread, so the game posts there what it wants of it; whoever
// drops the last reference need not care.
class SoundMixer {
public:
    static std::shared_ptr<SoundMixer> Make();

    void Play(const QUrl& clip, float volume);
    void Stop(const QUrl& clip);
    void PlayMusic(const QUrl& song);  // over and over
    void SetMusicVolume(float volume);
    void SetMuted(bool isMuted);
    // Not every sound server tells that the player has taken another output, and one that starts anew has
    // forgotten the music. So this wants to be called every now and then.
    void KeepMusicPlaying();

    bool HasOutput() const { return hasOutput_; }  // answers any thread; true until it is known

private:
    using Sound = std::unique_ptr<QSoundEffect>;

    SoundMixer();
    ~SoundMixer();

    void FollowOutput();
    void StartMusic();
    Sound Load(const QUrl& file) const;

    std::map<QUrl, std::vector<Sound>> clips_;  // in front is the voice that started first
    QUrl song_;                                 // waits for an output if there is none; may be empty
    Sound music_;
    float musicVolume_ = 1;
    bool isMuted_ = false;
    QByteArray outputId_;  // empty without one
    std::atomic<bool> hasOutput_ = true;
};

}
