#pragma once

#include <AL/alc.h>
#include <memory>

namespace Zedoza::Game {

// The game's one stream to the sound server, into which OpenAL mixes whatever plays.
class SoundOutput {
public:
    // OpenAL reads its settings from the environment, so this comes before there is a thread that could do so
    // meanwhile.
    static void Prepare();

    // Null without a sound server. The latest one takes all of OpenAL's calls.
    static std::unique_ptr<SoundOutput> Open();
    static inline ALCdevice* (*OpenDevice)() = [] { return alcOpenDevice(nullptr); };
    ~SoundOutput();

    bool IsConnected() const;  // a server that ends never returns to it
    void SetPaused(bool isPaused);

private:
    SoundOutput(ALCdevice* device, ALCcontext* context) : device_(device), context_(context) {}

    ALCdevice* device_;
    ALCcontext* context_;
};

}
