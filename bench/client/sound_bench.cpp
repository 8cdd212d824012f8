/*
 * Measures the processor load of the sound mixer while only the music plays, as a percentage of
 * one core.
 */
#include <ctime>
#include <thread>

#include "client/measuring.h"
#include "presentation/sound_mixer.h"
#include "presentation/sound_thread.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

// Every clip has played, and only the music goes on.
static void SoundsAtRest(benchmark::State& state) {
    const auto mixer = SoundMixer::Make();
    SoundThread::Post([&] {
        mixer->SetPaused(false);
        mixer->PlayMusic(*FindResource("Sounds/GameTheme_01", ".wav"));
        for (const std::string& clip : ListResources("Sounds", ".wav"))
            if (clip.find("Theme") == clip.npos) mixer->Play(*FindResource(clip, ".wav"), 1);
    });
    // Gives the clips time to end before the measuring begins.
    std::this_thread::sleep_for(4s);

    for (auto _ : state) {
        const std::clock_t begin = std::clock();
        const double ms = Milliseconds([] { std::this_thread::sleep_for(5s); });
        // The clock counts all threads of the process, the mixer's included. With 0.05 s of work
        // in 5000 ms this is 100'000 * 0.05 / 5000 = 1 percent.
        state.counters["percent"] = 100'000.0 * (std::clock() - begin) / CLOCKS_PER_SEC / ms;
    }
}
BENCHMARK(SoundsAtRest)->Iterations(1);

}
