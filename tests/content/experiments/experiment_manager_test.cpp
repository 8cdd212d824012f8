/*
 * Checks how the experiment manager settles on a variant. The first test adds one source after
 * another and changes the player's record in between, to see which source wins. The second puts
 * the manager on devices below and above a required minimum and watches both the variant and the
 * statistics. Device and statistics sink are shared by the whole process, so helpers install them
 * for the length of a scope.
 */
#include "content/experiments/experiment_manager.h"

#include <gtest/gtest.h>

#include "common/texts/text.h"
#include "runtime/device/device.h"
#include "runtime/logging/stats.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

schema::Player InstalledAt(std::int64_t unixSeconds) {
    schema::Player player;
    player.mutable_install_date()->set_seconds(unixSeconds);
    return player;
}

// Plays a device until the test ends.
struct PlayedDevice {
    explicit PlayedDevice(Device device) { Device::Current() = std::move(device); }
    ~PlayedDevice() { Device::Current() = own; }
    // Initialised before the constructor's body replaces the current device, so it holds the one
    // to put back.
    const Device own = Device::Current();
};

// Takes over the process-wide sink and leaves null behind, not the sink that was there before, so
// two of these must not overlap.
struct CountingStats : StatsSink {
    CountingStats() { Stats::Sink = this; }
    ~CountingStats() override { Stats::Sink = nullptr; }
    void Count(const std::string& action, StatsProps) override { counted.push_back(action); }
    void OnWaveStarted() override {}
    void OnWaveWon(bool, int) override {}
    void OnStageCompleted(int) override {}
    std::vector<std::string> counted;
};

}

// An override in the player's record and a variant that has settled each beat the remote value,
// and a usable remote value beats the default that the caller passes.
TEST(ExperimentManager, AsksTheStrongestSourceFirst) {
    schema::Player player =
        InstalledAt(1'605'398'399);  // a second before the variant of test_experiment settled
    (*player.mutable_experiment_overrides())["app_open_ads"] = 3;
    ExperimentManager experiments(player);
    // The override of 3 is in the record already but counts only after ReceiveQuarvaneConfig, so
    // the default comes back.
    EXPECT_EQ(experiments.GetVariant("app_open_ads", 7), 7);

    const ConfigurationValues values{{"app_open_ads", "2"}, {"mrec_ads", "1.5"}, {"test_experiment", "4"}};
    experiments.ReceiveRemoteConfig(values);
    EXPECT_EQ(experiments.GetVariant("app_open_ads"), 2);
    // 1.5 is no whole number, so it is passed over like a missing value.
    EXPECT_EQ(experiments.GetVariant("mrec_ads", 7), 7);
    EXPECT_EQ(experiments.GetVariant("test_experiment"), 4);

    experiments.ReceiveQuarvaneConfig(values);
    EXPECT_EQ(experiments.GetVariant("app_open_ads"), 3);
    // Passing false leaves out the player's override, and the remote 2 shows again.
    EXPECT_EQ(experiments.GetVariant("app_open_ads", 0, false), 2);

    // The manager reads the record on each call, so moving the install date by one second is
    // enough. From this second on the settled 1 replaces the remote 4.
    player.mutable_install_date()->set_seconds(1'605'398'400);
    EXPECT_EQ(experiments.GetVariant("test_experiment"), 1);
    EXPECT_EQ(experiments.GetAllVariants().at("test_experiment"), 1);
}

TEST(ExperimentManager, SparesWeakDevices) {
    // Wraps a single minimum into a whole configuration. mrec_ads asks for a tier that isn't
    // defined, which must not disable it.
    const auto tier = [](const char* minimum) {
        return Text(R"({"Experiments":{"ExperimentRestrictions":{"DeviceTiers":{"strong":{)", minimum,
                    R"(}},"ExperimentDisabledConfigs":{"aps_request_banner":{"device_tier":"strong"},)",
                    R"("mrec_ads":{"device_tier":"missing"}}}}})");
    };
    struct Case {
        const char* minimum;
        Device device;
        bool isDisabled;
    };
    // Meeting the minimum exactly is enough, and a memory size of 0 disables nothing. Versions
    // compare as numbers, since as text 9 would come after 10. The system's name may be in lower
    // case, and neither a minimum that is no number nor a system other than Android disables
    // anything.
    for (const Case& c : {
             Case{R"("MinSystemMemorySize":3000)", {.systemMemorySize = 2048}, true},
             Case{R"("MinSystemMemorySize":3000)", {.systemMemorySize = 3000}, false},
             Case{R"("MinSystemMemorySize":3000)", {.systemMemorySize = 0}, false},
             Case{R"("MinGraphicsMemorySize":512)", {.graphicsMemorySize = 256}, true},
             Case{R"("MinProcessorCount":4)", {.processorCount = 2}, true},
             Case{R"("MinProcessorFrequency":2000)", {.processorFrequency = 1999}, true},
             Case{R"("AndroidMinOSVersion":"10")", {.operatingSystem = "android os 9 / API-28"}, true},
             Case{R"("AndroidMinOSVersion":"10")", {.operatingSystem = "Android OS 11 / API-30"}, false},
             Case{R"("AndroidMinOSVersion":"ten")", {.operatingSystem = "Android OS 9"}, false},
             Case{R"("AndroidMinOSVersion":"10")", {.operatingSystem = "Linux"}, false},
         }) {
        SCOPED_TRACE(Text(c.minimum, ' ', c.device.operatingSystem));
        const PlayedDevice device(c.device);
        CountingStats stats;
        const schema::Player player = InstalledAt(0);
        ExperimentManager experiments(player);
        experiments.LoadInstrumentationConfiguration(tier(c.minimum));
        experiments.ReceiveRemoteConfig({{"mrec_ads", "2"}});

        // Asks twice, because a disabled experiment is to be counted once and not at each lookup.
        for (int i = 0; i < 2; ++i)
            EXPECT_EQ(experiments.GetVariant("aps_request_banner"), c.isDisabled ? 0 : 1);
        EXPECT_EQ(stats.counted.size(), c.isDisabled ? 1 : 0);
        EXPECT_EQ(experiments.GetVariant("mrec_ads"), 2);
    }
}

}
