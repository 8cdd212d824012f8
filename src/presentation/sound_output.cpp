#include "presentation/sound_output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <cstdlib>
#include <string_view>

#include "common/texts/text.h"

#ifdef __GLIBC__
#include <sys/mman.h>
#include <unistd.h>
#endif

namespace Zedoza::Game {

// As our files are, so that nothing has to be converted.
constexpr ALCint Wishes[] = {
    ALC_FREQUENCY, 22050, ALC_FORMAT_CHANNELS_SOFT, ALC_MONO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, 0};

// A desktop's. A phone knows one output, and needs none of these.
constexpr std::string_view Settings = R"(
[general]
# The others only complain on a machine without a sound card.
drivers = pulse
channels = mono
# Of 44,100 a second: three periods of 12 ms lie between a tap and its sound. Two would crackle.
period_size = 512
[pulse]
# To the output that the player chooses, as soon as it is chosen.
allow-moves = true
)";

void SoundOutput::Prepare() {
#ifdef __GLIBC__
    // OpenAL takes most of them from a file alone. This one lies in memory and goes with the game.
    const int file = memfd_create("sound settings", MFD_CLOEXEC);
    if (file < 0 || write(file, Settings.data(), Settings.size()) < 0) return;
    setenv("ALSOFT_CONF", Text("/proc/", getpid(), "/fd/", file).c_str(), false);
    setenv("ALSOFT_LOGLEVEL", "0", false);  // else it tells the terminal of each server that doesn't answer
#endif
}

std::unique_ptr<SoundOutput> SoundOutput::Open() {
    ALCdevice* device = OpenDevice();
    if (!device) return nullptr;
    ALCcontext* context = alcCreateContext(device, Wishes);
    alcMakeContextCurrent(context);
    std::unique_ptr<SoundOutput> output(new SoundOutput(device, context));
    return context ? std::move(output) : nullptr;
}

SoundOutput::~SoundOutput() {
    if (alcGetCurrentContext() == context_) alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(context_);
    alcCloseDevice(device_);
}

bool SoundOutput::IsConnected() const {
    ALCint isConnected = 0;
    alcGetIntegerv(device_, ALC_CONNECTED, 1, &isConnected);
    return isConnected;
}

void SoundOutput::SetPaused(bool isPaused) {
    if (isPaused) alcDevicePauseSOFT(device_);
    else alcDeviceResumeSOFT(device_);
}

}
