/*
 * Plays clips and music through a SoundMixer and measures what comes out of a Speaker. Wishes for
 * the mixer are posted to the sound thread, and Speaker::Listen posts its rendering there too, so
 * a measurement follows the wishes made before it. Sound advances only as samples are rendered,
 * which lets a test hear 80 seconds of music without waiting that long.
 */
#include "presentation/sound_mixer.h"

#include <cmath>
#include <gtest/gtest.h>

#include "common/texts/text.h"
#include "presentation/sound_thread.h"
#include "presentation/speaker.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

namespace {

std::filesystem::path Sound(std::string_view name) { return *FindResource(Text("Sounds/", name), ".wav"); }

struct SoundMixerTest : testing::Test {
    SoundMixerTest() {
        Ask([](SoundMixer& mixer) { mixer.SetPaused(false); });
    }
    // The posted task holds its own share of the mixer, which stays alive until the wish has run,
    // even if the test is over by then.
    void Ask(std::function<void(SoundMixer&)> wish) {
        SoundThread::Post([mixer = mixer, wish = std::move(wish)] { wish(*mixer); });
    }
    // The file is looked up on the calling thread and copied into the wish, so the view in name
    // needn't outlive this call.
    void Play(std::string_view name, float volume = 1) {
        Ask([=, file = Sound(name)](SoundMixer& mixer) { mixer.Play(file, volume); });
    }

    // Must stay above the mixer: its constructor replaces the way a sound card is opened, and that
    // has to be in force before a mixer is made.
    Speaker speaker;
    std::shared_ptr<SoundMixer> mixer = SoundMixer::Make();
};

}

TEST_F(SoundMixerTest, LetsEveryClipBeHeardHoweverOftenItComes) {
    for (const std::string& sound : ListResources("Sounds", ".wav")) {
        // Sound() puts "Sounds/" in front again, so "Sounds/ButtonClick" has to become
        // "ButtonClick".
        const std::string name = sound.substr(sound.find('/') + 1);
        for (int time = 1; time <= 20; ++time) {
            Play(name);
            // Only 0.3 seconds pass between two starts, so a longer clip overlaps itself and runs
            // into the limit on voices. The newest start must be heard all the same.
            EXPECT_GT(speaker.Loudness(0.3), 0.05) << name << ", time " << time;
        }
    }
}

TEST_F(SoundMixerTest, PlaysUpToFourVoicesOfAClipEachAsLoudAsItBegan) {
    const auto loudnessOf = [&](std::vector<float> volumes) {
        for (const float volume : volumes) Play("ButtonClick", volume);
        // Half a second has to outlast the click, or its remainder would add to the next
        // measurement.
        return speaker.Loudness(0.5);
    };
    const float one = loudnessOf({0.2f});
    EXPECT_NEAR(loudnessOf({0.1f}), one / 2, 0.001);
    // Voices add up: 0.1 and 0.2 make 0.3, which is 1.5 times the 0.2 measured as one. In the next
    // line six are asked for but only four sound, so the peak is four times as high and not six.
    EXPECT_NEAR(loudnessOf({0.1f, 0.2f}), one * 1.5, 0.001);
    EXPECT_NEAR(loudnessOf({0.2f, 0.2f, 0.2f, 0.2f, 0.2f, 0.2f}), one * 4, 0.001);
}

TEST_F(SoundMixerTest, RepeatsItsMusicWithoutAGap) {
    Ask([](SoundMixer& mixer) { mixer.PlayMusic(Sound("GameTheme_01")); });
    speaker.Listen(1);
    // 80 seconds at 22050 samples each are 1,764,000 samples, and the half of it, 882,000, is one
    // round of the music. Each sample of the second round is held against the one a round earlier,
    // so even a short gap would shift the rest and fail.
    const std::vector<float> twice = speaker.Listen(80);
    const std::size_t length = twice.size() / 2;  // it takes 40 seconds
    for (std::size_t at = length; at < twice.size(); ++at)
        ASSERT_NEAR(twice[at], twice[at - length], 0.001) << at;
}

TEST_F(SoundMixerTest, FallsSilentAtOnce) {
    Ask([](SoundMixer& mixer) { mixer.PlayMusic(Sound("MainTheme")); });
    const auto isSilent = [&] { return speaker.Loudness(0.5) < 0.001; };
    EXPECT_FALSE(isSilent());
    Ask([](SoundMixer& mixer) { mixer.SetMuted(true); });
    // Gives the sound a tenth of a second to die away before silence is measured.
    speaker.Listen(0.1);
    EXPECT_TRUE(isSilent());
    Ask([](SoundMixer& mixer) { mixer.SetMuted(false); });
    EXPECT_FALSE(isSilent());
    Ask([](SoundMixer& mixer) { mixer.SetMusicVolume(0); });
    speaker.Listen(0.1);
    EXPECT_TRUE(isSilent());
}

}
