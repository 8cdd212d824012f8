/*
 * Checks what an environment derives from the build's description, from its own name and from the
 * device. Most tests build one directly from a description and a name; the last loads the one in
 * the application's resources into the shared Environment::Current. The device is shared too, so
 * the test that changes its locale puts it back.
 */
#include "runtime/configuration/environment.h"

#include <gtest/gtest.h>

#include "runtime/device/device.h"
#include "schema/services/discovery.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Environment, ReadsTheDescriptionOfTheBuild) {
    // The second version line leaves the first in force, a value ends at a further "=", and blank
    // lines, line ends and leading spaces do no harm.
    const Environment environment("version=1.4.7\r\n\n built_on=2024-05-01=x\nversion = 2.0.0\nother=1",
                                  "dev");
    EXPECT_EQ(environment.AppVersion.ToVersionString(), "1.4.007");
    EXPECT_EQ(environment.BuiltOnString, "2024-05-01");
    EXPECT_EQ(environment.XqVersion, "Unknown");
}

TEST(Environment, IsUnderReviewWhileItIsAheadOfTheStore) {
    Environment environment("version=1.4.7", "prod");
    // Until the store's version is known the build counts as ahead of it. An equal version, as set
    // further down, no longer does.
    EXPECT_TRUE(environment.IsReviewableBuild());
    environment.LatestVersion = ApplicationVersion::Parse("1.4.6");
    EXPECT_TRUE(environment.IsReviewableBuild());
    environment.LatestVersion = environment.AppVersion;
    EXPECT_FALSE(environment.IsReviewableBuild());
}

TEST(Environment, ItsNameDecidesWhatDevelopersSee) {
    struct Case {
        const char* name;
        EnvironmentType type;
        LogLevel minLogLevel;
        bool simulatesAds;
    };
    // The name must match in case: "Prod" is unknown, and so logs everything and simulates ads.
    for (const Case& c : {Case{"prod", EnvironmentType::Production, LogLevel::Error, false},
                          Case{"dev", EnvironmentType::Dev, LogLevel::Info, true},
                          Case{"local", EnvironmentType::Local, LogLevel::On, true},
                          Case{"Prod", EnvironmentType::Unknown, LogLevel::On, true}}) {
        SCOPED_TRACE(c.name);
        Environment environment("", c.name);
        EXPECT_EQ(environment.Type, c.type);
        EXPECT_EQ(environment.MinLogLevel, c.minLogLevel);
        EXPECT_EQ(environment.DoSimulatedAds(), c.simulatesAds);

        // Once toggled, the override outweighs the name. After two toggles "dev" has no simulated
        // ads, though it started with them.
        environment.ToggleAdTestModeOverride();
        EXPECT_TRUE(environment.AdTestMode() && environment.DoSimulatedAds());
        environment.ToggleAdTestModeOverride();
        EXPECT_FALSE(environment.AdTestMode() || environment.DoSimulatedAds());
    }
}

TEST(Environment, SpeaksTheDevicesLanguage) {
    const Device before = Device::Current();
    const Environment environment("", "prod");
    struct Case {
        const char* device;
        const char* locale;
        const char* language;
    };
    // The underscore becomes a hyphen, Hebrew takes the older code IW, and a language without a
    // match, here Chinese, falls back to EN. An empty locale reads as en-US. The environment was
    // made before the loop, so the locale is read at each call.
    for (const Case& c :
         {Case{"pt_BR", "pt-BR", "PT"}, Case{"hu_HU", "hu-HU", "HU"}, Case{"he_IL", "he-IL", "IW"},
          Case{"zh_CN", "zh-CN", "EN"}, Case{"", "en-US", "EN"}}) {
        Device::Current().locale = c.device;
        EXPECT_EQ(environment.SystemLocale(), c.locale);
        EXPECT_EQ(environment.DeviceLanguageApproximate(), c.language) << c.device;
    }
    Device::Current() = before;
}

TEST(Environment, LoadsFromTheApplicationsResources) {
    Environment::Load();
    Environment& environment = *Environment::Current;
    EXPECT_TRUE(environment.IsProduction());
    EXPECT_TRUE(environment.AppVersion.isValid);
    EXPECT_TRUE(environment.IsAboveAndroidNougat());

    schema::discovery::GlobalConfiguration configuration;
    configuration.set_cdn_url("cdn.test:1");
    environment.Configuration = std::make_shared<schema::discovery::GlobalConfiguration>(configuration);
    EXPECT_EQ(environment.AssetPath(), "https://cdn.test:1/Assets/prod/android/");
}
