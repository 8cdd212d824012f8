/*
 * Replaces the sound card with a loopback device of OpenAL Soft, which renders only when it is
 * asked to. The constructor swaps the function that opens a device, and the destructor puts the
 * first one back. The device opened last is shared through a static pointer, so Listen needs one
 * to have been opened before.
 */
#include "presentation/speaker.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <future>

#include "presentation/sound_output.h"
#include "presentation/sound_thread.h"

namespace Zedoza::Game {

static ALCdevice* latest = nullptr;
static auto* const openSoundCard = SoundOutput::OpenDevice;

Speaker::Speaker() {
    SoundOutput::OpenDevice = [] { return latest = alcLoopbackOpenDeviceSOFT(nullptr); };
}

Speaker::~Speaker() { SoundOutput::OpenDevice = openSoundCard; }

std::vector<float> Speaker::Listen(double seconds) {
    std::promise<std::vector<float>> heard;
    // The captured references stay valid because the caller waits below until the samples are
    // there.
    SoundThread::Post([&] {
        // One 16-bit value per frame, so the device has to render in mono. Half a second asks for
        // 11025 of them.
        std::vector<ALshort> samples(std::lround(seconds * SamplesPerSecond));
        alcRenderSamplesSOFT(latest, samples.data(), static_cast<ALCsizei>(samples.size()));
        std::vector<float> result(samples.size());
        // Maps -32768 to -1 and 32767 to just below 1.
        std::ranges::transform(samples, result.begin(), [](ALshort sample) { return sample / 32768.0f; });
        heard.set_value(std::move(result));
    });
    return heard.get_future().get();
}

// Rendering moves the sound on, so a second call measures what follows and not the same stretch
// again.
float Speaker::Loudness(double seconds) {
    float loudest = 0;
    for (const float sample : Listen(seconds)) loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

}
