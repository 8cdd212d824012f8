/*
 * Checks which settings of the game configuration document count, when a remote value replaces
 * one, and for which players the configuration as a whole is switched on.
 */
#include "content/configuration/universal_game_configuration_manager.h"

#include <gtest/gtest.h>

#include "content/configuration/remote_configuration_manager.h"
#include "content/experiments/experiment_manager.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

TEST(UniversalGameConfiguration, APositiveRemoteValueWins) {
    UniversalGameConfigurationManager configuration;
    // Only numbers from 0 up count as said. The 0 for banners is kept, while the quoted 90, the -5
    // and the absent power-up cost all come back empty.
    configuration.Init(R"({"UGC_IttUnlockSeconds":600,"UGC_IttFrequencySeconds":"90",
                           "UGC_BannerUnlockSeconds":0,"UGC_HardCurrencyStartingValue":-5})");
    EXPECT_EQ(configuration.ITTUnlockSeconds(), 600);
    EXPECT_EQ(configuration.BannerUnlockSeconds(), 0);
    for (const auto& unsaid : {configuration.ITTFrequencySeconds(), configuration.HardCurrencyStartingValue(),
                               configuration.PowerupCost2()})
        EXPECT_EQ(unsaid, std::nullopt);

    // Set up only now, so the reads above went without a remote configuration. It is asked anew on
    // each read: 300 replaces the document's 600, while 0 and -1 leave it in force.
    ServiceLocator::RemoteConfiguration = std::make_shared<RemoteConfigurationManager>([](const auto&) {});
    for (const auto& [remote, seconds] : {std::pair{"0", 600}, {"300", 300}, {"-1", 600}}) {
        ServiceLocator::RemoteConfiguration->OverrideValue("UGC_IttUnlockSeconds", remote);
        EXPECT_EQ(configuration.ITTUnlockSeconds(), seconds);
    }
    // The locator is shared by the whole process, so it is cleared for the tests that follow.
    ServiceLocator::RemoteConfiguration = nullptr;
}

TEST(UniversalGameConfiguration, HoldsOnlyForItsTestGroup) {
    struct Case {
        const char* document;
        const char* variant;
        bool isEnabled;
    };
    // It takes both the variant 1 and a document that is a JSON object, even an empty one. A list
    // or no text at all keeps the configuration off for variant 1 too.
    for (const Case& c :
         {Case{"{}", "1", true}, Case{"{}", "0", false}, Case{"", "1", false}, Case{"[]", "1", false}}) {
        const schema::Player player;
        ExperimentManager experiments(player);
        experiments.ReceiveRemoteConfig({{"universal_game_configuration", c.variant}});
        UniversalGameConfigurationManager configuration;
        configuration.Init(c.document);
        EXPECT_EQ(configuration.IsEnabledForPlayer(experiments), c.isEnabled) << c.document << c.variant;
    }
}

}
