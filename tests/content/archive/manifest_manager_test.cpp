/*
 * Checks how an application finds the manifest version it needs, fetches that manifest and then a
 * file it lists. ContentHost plays both sides: a folder as the device and a map of paths to texts
 * as the server, with a count of the requests. The file test loads the manifest first, because the
 * wanted version comes from it.
 */
#include "content/archive/manifest_manager.h"

#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "content/content_host.h"
#include "runtime/tasks/await.h"

namespace Zedoza::Game {

TEST(ManifestManager, ChoosesTheManifestInReceivedOrder) {
    using Map = std::vector<std::pair<std::string, std::string>>;
    struct Case {
        const char* name;
        // Pairs in a vector keep the order received; a sorted map would make the last two rows the
        // same.
        Map manifestVersionMap;
        ApplicationVersion application;
        const char* required;
    };
    const Map rising{{"1.0.0", "1.0.5"}, {"1.2.0", "1.2.3"}};
    // An entry's key is compared with the application and with the manifest chosen so far, not
    // with the previous key. In the fourth row 1.0.0 brings 2.0.0, and 1.5.0 is not above that, so
    // it is passed over although the application is 1.6.0.
    for (const Case& c : {
             Case{"newest entry", rising, {1, 3, 0}, "1.2.003"},
             Case{"older application", rising, {1, 1, 0}, "1.0.005"},
             Case{"too old for any entry", rising, {0, 9, 0}, "0.0.001"},
             Case{"chosen manifest beats the next key",
                  {{"1.0.0", "2.0.0"}, {"1.5.0", "1.5.1"}},
                  {1, 6, 0},
                  "2.0.000"},
             Case{"the same the other way round",
                  {{"1.5.0", "1.5.1"}, {"1.0.0", "2.0.0"}},
                  {1, 6, 0},
                  "1.5.001"},
         }) {
        const ManifestConfiguration configuration{.defaultManifestVersion = "0.0.1",
                                                  .manifestVersionMap = c.manifestVersionMap};
        EXPECT_EQ(DeriveRequiredVersion(configuration, c.application).ToVersionString(), c.required)
            << c.name;
    }
}

TEST(ManifestManager, DownloadsOnlyTheManifestItLacks) {
    schema::manifest::AssetManifest manifest;
    manifest.set_version("1.0.5");
    (*manifest.mutable_contents())["/Data/GameData.bin"].set_version("1.4.12");
    const std::string cached = manifest.SerializeAsString();
    // The same message is reused, so this has to follow the first serialisation; outdated differs
    // only in its version.
    manifest.set_version("1.0.4");
    const std::string outdated = manifest.SerializeAsString();

    struct Case {
        const char* name;
        std::string onDevice, onHost;
        bool isLoaded;
        std::size_t requests;
    };
    // An empty text is a valid protobuf message with default values, so parsing alone would not
    // refuse the empty answer. A lone 0xFF is a number cut off in the middle, which parsing does
    // refuse.
    for (const Case& c : {
             Case{"first start", "", cached, true, 1},
             Case{"later start", cached, "", true, 0},
             Case{"another version", outdated, cached, true, 1},
             Case{"damaged on the device", "\xff", cached, true, 1},
             Case{"damaged on the host", "", "\xff", false, 1},
             Case{"empty on the host", "", "", false, 1},
         }) {
        SCOPED_TRACE(c.name);
        ContentHost host;
        GameFile::WriteAllText(host.DeviceFolder() / "ContentManifest.proto.bin", c.onDevice);
        host.files["/Manifests/prod/manifest-android-1.0.005.bytes"] = c.onHost;

        EXPECT_EQ(Await(host.LoadManifest()), c.isLoaded);
        EXPECT_EQ(host.Requests(), c.requests);
        // The manifest lists the path with a leading slash and is asked without one. After a
        // failed load nothing may remain from the previous row.
        EXPECT_EQ(ServiceLocator::Manifest->GetVersionDetails("Data/GameData.bin") != nullptr, c.isLoaded);
    }
}

TEST(ManifestManager, BringsAFileUpToDate) {
    ContentHost host;
    host.PublishManifest("Data/GameData.bin", "1.4.12");
    ASSERT_TRUE(Await(host.LoadManifest()));
    const auto versionFile = host.DeviceFolder() / "version.txt", dataFile = host.DeviceFolder() / "data.bin";
    const auto load = [&](bool force) {
        const auto buildAddress = [&](const ApplicationVersion& version) {
            return Text("https://", host.Address(), "/", version.ToVersionString());
        };
        return Await(ManifestManager::LoadFileDefinedInManifest("Data/GameData.bin", versionFile, dataFile,
                                                                buildAddress, force))
            .succeeded;
    };

    host.files["/1.4.012"] = "new";
    struct Case {
        const char* name;
        const char* version;
        const char* data;
        bool force;
        const char* dataAfterwards;
    };
    // The first row keeps "old" although the host has "new", which shows that the file was not
    // replaced. In the last row the version fits, but an empty data file counts as missing.
    for (const Case& c : {
             Case{"up to date", "1.4.012", "old", false, "old"},
             Case{"forced", "1.4.012", "old", true, "new"},
             Case{"another version", "1.4.011", "old", false, "new"},
             Case{"unknown version", "", "old", false, "new"},
             Case{"empty", "1.4.012", "", false, "new"},
         }) {
        SCOPED_TRACE(c.name);
        GameFile::WriteAllText(versionFile, c.version);
        GameFile::WriteAllText(dataFile, c.data);
        EXPECT_TRUE(load(c.force));
        EXPECT_EQ(GameFile::ReadAllText(dataFile), c.dataAfterwards);
        EXPECT_EQ(GameFile::ReadAllText(versionFile), "1.4.012");
    }

    // Without an older version here the file would count as up to date, and the load would succeed
    // without asking the host.
    GameFile::WriteAllText(versionFile, "1.4.011");
    using Files = decltype(host.files);
    // A missing file, an empty one and a web page in place of the data must all leave the old file
    // alone.
    for (const Files& files :
         {Files{}, Files{{"/1.4.012", ""}}, Files{{"/1.4.012", "<html>Back soon</html>"}}}) {
        host.files = files;
        EXPECT_FALSE(load(false));
        EXPECT_EQ(GameFile::ReadAllText(dataFile), "new") << "better old than none";
    }
}

}
