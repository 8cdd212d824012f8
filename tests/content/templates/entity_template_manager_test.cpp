/*
 * Checks that EntityTemplateManager loads its archive by way of the manifest, finds templates by
 * id, name and tag, and fetches the archive again when the copy on the device is damaged. The
 * fixture publishes a manifest, puts a small archive where its version leads and loads the
 * manifest, but leaves Init to the tests, since some look at the state before it. Each further
 * manager that a test creates starts with nothing loaded, like the game after a restart.
 */
#include "content/templates/entity_template_manager.h"

#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "content/archive/brick_file.h"
#include "content/content_host.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/tasks/await.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

// Where the host has to offer the archive of version 1.4.12; the last part of the version is
// padded to three digits here.
constexpr auto ArchiveAddress = "/Assets/prod/android/GameData-1.4.012-android.bin";

// An abstract offer 10 and two real ones; 11 and 12 share a name.
std::string SampleArchive() {
    schema::EntityTemplateIndex index;
    index.set_entity_template_count(3);
    // Neither ascending nor descending, so that the tag test can tell the listed order from a
    // sorted one.
    for (const int etid : {12, 10, 11})
        (*index.mutable_entity_template_by_tag())["Iap"].add_entity_template_ids(etid);
    (*index.mutable_entity_id_to_name())[10] = "e_offer_base";
    // Protobuf messages written one after the other parse as a single merged message. A map
    // serialized in one go promises no order, whereas here the entry of 12 surely comes before
    // that of 11.
    std::string names = index.SerializeAsString();
    for (const int etid : {12, 11}) {
        schema::EntityTemplateIndex entry;
        (*entry.mutable_entity_id_to_name())[etid] = "e_offer";
        names += entry.SerializeAsString();  // appended entries keep their order
    }

    Brickpack::BrickFile archive;
    archive.AttachGlobalMeta(names);
    for (const int etid : {10, 11, 12}) {
        schema::EntityTemplate et;
        et.set_entity_template_id(etid);
        et.mutable_components()->mutable_derived()->set_is_abstract(etid == 10);
        archive.AddEntry(etid, et.SerializeAsString());
    }
    std::ostringstream bytes;
    archive.Build(bytes);
    return bytes.str();
}

std::vector<std::int32_t> Ids(const std::vector<const schema::EntityTemplate*>& templates) {
    std::vector<std::int32_t> ids;
    for (const auto* et : templates) ids.push_back(et->entity_template_id());
    return ids;
}

struct EntityTemplateManagerTest : testing::Test {
    EntityTemplateManagerTest() {
        host.PublishManifest("Data/GameData.bin", "1.4.12");
        host.files[ArchiveAddress] = SampleArchive();
        // EXPECT and not ASSERT, because ASSERT returns from the function and cannot be used in a
        // constructor.
        EXPECT_TRUE(Await(host.LoadManifest()));
    }

    ContentHost host;
    EntityTemplateManager content;
};

}

TEST_F(EntityTemplateManagerTest, FindsTemplates) {
    ASSERT_TRUE(Await(content.Init(host.DeviceFolder())));

    const auto* offer = content.GetEntityTemplateById(11);
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->entity_template_id(), 11);
    // A second question returns the same object, so callers may compare templates by address.
    EXPECT_EQ(content.GetEntityTemplateById(11), offer);
    EXPECT_EQ(content.GetEntityTemplateByNameThisIsExpensive("e_offer"), offer);  // the last of that name
    EXPECT_TRUE(content.EntityTemplateExists("e_offer"));
    EXPECT_EQ(content.GetEntityTemplateName(12), "e_offer");
    // The flag decides whether abstract templates are included: 10 is missing here and appears
    // below. Both lists keep the order of the index.
    EXPECT_EQ(Ids(content.GetEntityTemplatesByTag(schema::IAP, false)), (std::vector{12, 11}));
    EXPECT_EQ(Ids(content.GetEntityTemplatesByTag(schema::IAP, true)), (std::vector{12, 10, 11}));
    // A tag that the index does not contain gives an empty list.
    EXPECT_TRUE(content.GetEntityTemplatesByTag(schema::Tower, true).empty());
}

TEST_F(EntityTemplateManagerTest, AnswersNothingForWhatItDoesNotKnow) {
    LogRecorder log;
    EXPECT_FALSE(content.GetEntityTemplateById(11));
    EXPECT_FALSE(content.EntityTemplateExists("e_offer"));
    EXPECT_EQ(content.GetEntityTemplateName(11), "INDEX_UNSET");
    // Before Init, each of the three questions above is answered with nothing and logs one line.
    EXPECT_EQ(log.lines.size(), 3);

    ASSERT_TRUE(Await(content.Init(host.DeviceFolder())));
    log.lines.clear();
    EXPECT_FALSE(content.GetEntityTemplateById(14));
    EXPECT_FALSE(content.GetEntityTemplateByNameThisIsExpensive("e_tower"));
    EXPECT_EQ(content.GetEntityTemplateName(14), "unknown");
    EXPECT_EQ(content.GetEntityTemplateName(nullptr), "NULL_ET");
    // Four questions but two lines: not every unknown template is worth an error.
    EXPECT_EQ(log.lines.size(), 2);
}

TEST_F(EntityTemplateManagerTest, FetchesADamagedArchiveAgain) {
    ASSERT_TRUE(Await(content.Init(host.DeviceFolder())));
    // The copy on the device has a name of its own, unlike the one in the address it came from.
    const auto archive = host.DeviceFolder() / "GameData.zip";
    const std::string whole = SampleArchive();
    // The archive without its last bytes, as many as lost says.
    const auto cut = [&](std::size_t lost) { return whole.substr(0, whole.size() - lost); };
    struct Case {
        const char* name;
        std::string bytes;
    };
    // The cuts reach ever different parts of the file. The zeroed tail keeps the full length, so
    // the size of the file alone would not reveal that damage.
    for (const Case& c :
         {Case{"cut in the header", whole.substr(0, 3)}, Case{"cut in the index", whole.substr(0, 40)},
          Case{"cut in a template", cut(1)}, Case{"templates cut off", cut(16)},
          Case{"zeroed tail", cut(6) + std::string(6, '\0')}}) {
        SCOPED_TRACE(c.name);
        GameFile::WriteAllText(archive, c.bytes);
        // A new manager has to read the damaged file, while content still has the templates that
        // it loaded before.
        EntityTemplateManager restarted;
        EXPECT_TRUE(Await(restarted.Init(host.DeviceFolder())));
        EXPECT_TRUE(restarted.GetEntityTemplateById(12));
        // The damaged file itself must have been replaced, not merely bypassed, or the next start
        // would meet it again.
        EXPECT_EQ(GameFile::ReadAllText(archive), whole);
    }
}

TEST_F(EntityTemplateManagerTest, LearnsOfAManifestThatWasMendedUnderItsVersion) {
    struct Case {
        const char* name;
        const char* asset;
        const char* version;
    };
    // In the first case the manifest does not list the archive; in the second it lists a version
    // for which the host has no file.
    for (const Case& c : {Case{"without the archive", "Data/Other.bin", "1.4.12"},
                          Case{"with an archive that isn't there", "Data/GameData.bin", "1.4.13"}}) {
        SCOPED_TRACE(c.name);
        // Drops the manifest that the fixture or the previous case loaded, so that the broken one
        // is really read.
        ServiceLocator::Manifest->Forget();
        host.PublishManifest(c.asset, c.version);
        ASSERT_TRUE(Await(host.LoadManifest()));
        EXPECT_FALSE(Await(EntityTemplateManager().Init(host.DeviceFolder())));

        // Forget is not called this time: after the failed Init, loading again has to bring the
        // mended manifest by itself.
        host.PublishManifest("Data/GameData.bin", "1.4.12");
        ASSERT_TRUE(Await(host.LoadManifest()));
        EXPECT_TRUE(Await(EntityTemplateManager().Init(host.DeviceFolder())));
    }
}

}
