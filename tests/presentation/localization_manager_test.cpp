/*
 * Runs the localization manager against a content host that serves French, with English built in.
 * A start has two steps: EarlyInit, which Restart awaits, makes built-in texts and those kept on
 * the device available, and Init then brings the locale's texts from the host. Tests change the
 * locale, the served bytes or the device's files between these steps and read the outcome through
 * Loc. The manager and preferences live in ServiceLocator, so the fixture sets them up and clears
 * them around each test.
 */
#include "presentation/localization_manager.h"

#include <QQmlComponent>
#include <QScopeGuard>
#include <algorithm>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "content/archive/brick_file.h"
#include "content/content_host.h"
#include "content/templates/entity_template_manager.h"
#include "presentation/qml/qml_engine.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_constants.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "runtime/texts/baked_texts.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// A content host with a few French texts; English is built in.
struct LocalizationTest : testing::Test {
    ContentHost host;
    // The manager's callback reads this list when it is called, so a test can withdraw a locale
    // after the manager has been made.
    std::vector<std::string> offered{"en-US", "fr"};

    void SetUp() override {
        DevicePreferences::Open({});
        ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();

        schema::LocalizationSet french;
        french.set_locale("fr");
        (*(*french.mutable_sheets())["General"].mutable_phrases())["wave_id"] = "Vague {wave}";
        host.PublishManifest("CompiledLocalization/Localization-fr.bin", "1.4.12");
        // The manifest's version 1.4.12 appears in the file name as 1.4.012; an address without
        // that padding would not be found.
        host.files
            ["/Assets/prod/android/Localization/CompiledLocalization/"
             "Localization-fr-1.4.012-android.bin"] = french.SerializeAsString();
        ASSERT_TRUE(Await(host.LoadManifest()));
        Restart();
    }
    void TearDown() override {
        ServiceLocator::LocalizationManager.reset();
        ServiceLocator::Preferences.reset();
    }

    // Replaces the manager but keeps the preferences and the device folder, as a new start of the
    // game would. Init is left to the test, so the state between the two steps can be checked.
    void Restart() {
        ServiceLocator::LocalizationManager = std::make_shared<LocalizationManager>(
            std::vector<std::string>{"en-US", "fr"}, [this](const std::string& locale) {
                return std::ranges::find(offered, locale) != offered.end();
            });
        EXPECT_TRUE(Await(ServiceLocator::LocalizationManager->EarlyInit(host.DeviceFolder())));
    }
    void Init() { EXPECT_TRUE(Await(ServiceLocator::LocalizationManager->Init())); }
};

TEST(BakedTexts, ParseLineByLine) {
    // The key is trimmed, lowercased and joined with underscores, while the text keeps its leading
    // space and loses the carriage return. A line splits at its first equals sign, one without any
    // is skipped, and the first of two equal keys wins.
    const auto sheet = ParseBakedSheet("General", "Wave Id = Wave {wave}\r\n\nno text\nsum=1+1=2\nsum=3");
    const std::map<std::string, std::string> phrases(sheet.phrases().begin(), sheet.phrases().end());
    EXPECT_EQ(phrases, (std::map<std::string, std::string>{{"wave_id", " Wave {wave}"}, {"sum", "1+1=2"}}));
}

TEST_F(LocalizationTest, FillsPlaceholdersAndMarks) {
    Init();
    EXPECT_EQ(Loc::alize("Quit Prompt Header"), "Leave the hollow?");
    // Marks are replaced in filled-in values as well: <br> becomes a line break and %APP_NAME% the
    // game's name.
    EXPECT_EQ(Loc::alize("resource_amount", {{"quantity", "5"}, {"resourceName", "<br>%APP_NAME%"}}),
              "5 \nGorvin Hollows");
    // A placeholder without a value stays as it is.
    EXPECT_EQ(Loc::alize("wave_id", {{"other", "5"}}), "Wave {wave}");
    // Filled-in text is not searched again, so a value that looks like a placeholder comes out
    // literally.
    EXPECT_EQ(Loc::alize("resource_amount", {{"quantity", "{resourceName}"}, {"resourceName", "{quantity"}}),
              "{resourceName} {quantity")
        << "a name isn't filled";

    schema::LocalizationBlob blob;
    blob.mutable_key()->set_key("resource_amount");
    (*blob.mutable_substitutions())["quantity"].set_literal("2");
    // A substitution can be a blob itself. It is resolved first, giving "Wave 7", which then fills
    // resourceName.
    auto& inner = *(*blob.mutable_substitutions())["resourceName"].mutable_blob();
    inner.mutable_key()->set_key("wave_id");
    (*inner.mutable_substitutions())["wave"].set_literal("7");
    EXPECT_EQ(Loc::alize(blob), "2 Wave 7");
    EXPECT_EQ(Loc::alize(schema::LocalizationBlob()), "");
    schema::LocalizationBlob unknown;
    unknown.mutable_key()->set_key("of_a_newer_game");
    // An unknown key in a blob gives an empty text, unlike a plain lookup, which shows the sheet
    // and key.
    EXPECT_EQ(Loc::alize(unknown), "");

    schema::LocalizationBlob endless;
    auto* level = &endless;
    for (int depth = 0; depth < 1000; ++depth) {
        level->mutable_key()->set_key("wave_id");
        level = (*level->mutable_substitutions())["wave"].mutable_blob();
    }
    // Nesting stops after eight levels, and the placeholder of the eighth is filled with nothing.
    EXPECT_EQ(Loc::alize(endless), "Wave Wave Wave Wave Wave Wave Wave Wave ");

    schema::LocalizationBlob growing;  // its phrase names the placeholder three times
    level = &growing;
    // Unchecked, the innermost of the eight phrases would appear 3^7 = 2187 times, so the length
    // has to be limited as well as the depth.
    for (int depth = 0; depth < 8; ++depth) {
        level->mutable_key()->set_sheet(schema::IAPLocalizationSheet);
        level->mutable_key()->set_key("sub_information");
        level = (*level->mutable_substitutions())["name"].mutable_blob();
    }
    EXPECT_LE(Loc::alize(growing).size(), 3 * GameConstants::MaxChatMessageLen);
}

TEST_F(LocalizationTest, FallsBackFromTheLocaleToEnglishToTheKey) {
    ServiceLocator::Preferences->SetLocale("fr");
    EXPECT_EQ(Loc::alize(schema::System, "panic_restart"), "Try again") << "start-up texts are built in";
    EXPECT_EQ(Loc::alize("wave_id"), "Wave {wave}") << "before its texts are there";

    Init();
    EXPECT_EQ(Loc::alize("Wave Id", {{"wave", "3"}}), "Vague 3");
    EXPECT_FALSE(Loc::HasKey(schema::General, "quit_prompt_header"))
        << "English is no part of the French texts";
    // The caller's own fallback comes before the sheet and key, which the next check gets without
    // one.
    EXPECT_EQ(ServiceLocator::LocalizationManager->Localize(schema::General, "nothing", {}, {.text = "rien"}),
              "rien");
    EXPECT_EQ(Loc::alize("nothing"), "General:nothing");
    auto& manager = static_cast<LocalizationManager&>(*ServiceLocator::LocalizationManager);
    EXPECT_EQ(manager.LocalizeForAllLanguages(schema::General, "wave_id", {{"wave", "3"}}),
              (std::map<std::string, std::string>{{"en-US", "Wave 3"}, {"fr", "Vague 3"}}));
}

TEST_F(LocalizationTest, SpeaksEnglishWhileTheHostServesDamagedTexts) {
    ServiceLocator::Preferences->SetLocale("fr");
    // The first bytes can't be parsed as protobuf. Empty bytes are a valid message without fields,
    // so they take a different way through the loading. Init must report success for both.
    for (const char* served : {"\xff damaged", ""}) {
        for (auto& [address, bytes] : host.files)
            if (address.find("Localization-fr-") != std::string::npos) bytes = served;
        Restart();
        Init();
        EXPECT_EQ(Loc::alize("quit_prompt_header"), "Leave the hollow?");
    }
}

TEST_F(LocalizationTest, HoldsNoStartUpForTextsThatDoNotComeAndKeepsThemForTheNext) {
    SteppedClock clock;
    HttpRequestManager::AddedLatency = std::chrono::minutes(1);
    // The latency is static and would slow down later tests; the guard resets it however this test
    // ends.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = {}; });
    ServiceLocator::Preferences->SetLocale("fr");
    // Follow lets Init run without waiting for it, so the test can move the clock meanwhile.
    const auto started = Follow(ServiceLocator::LocalizationManager->Init());
    // Moves in steps of one second and lets waiting tasks run after each, so that timers fire in
    // order.
    const auto pass = [&](int seconds) {
        for (int second = 0; second < seconds; ++second) clock.Advance(1), Step();
    };
    while (host.Requests() < 2) Step();
    // The manifest was the first request and the French texts are the second, now under way.
    // Twenty seconds are far less than the added minute, so Init has to finish without them.
    pass(20);
    EXPECT_TRUE(*started);
    EXPECT_EQ(Loc::alize("quit_prompt_header"), "Leave the hollow?");

    while (!GameFile::ExistsWithLength(host.DeviceFolder() / "LocDataVersion-fr.txt")) pass(1);
    // The version file shows that the late download has been stored. No Init follows, so the
    // French text below can only come from the device.
    Restart();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Vague 3");
}

TEST_F(LocalizationTest, KeepsTheTextsOfTheLastStartAndReplacesDamagedOnes) {
    ServiceLocator::Preferences->SetLocale("fr");
    Init();
    Restart();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Vague 3");
    // The stored French set has no such key, so the built-in text answers.
    EXPECT_EQ(Loc::alize(schema::System, "panic_restart"), "Try again")
        << "a text that is newer than they are";

    // Restart expects EarlyInit to succeed despite the damaged file, and Init then fetches the
    // texts from the host again.
    GameFile::WriteAllText(host.DeviceFolder() / "LocData-fr.bin", "\xff damaged");
    Restart();
    Init();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Vague 3");
}

TEST_F(LocalizationTest, TakesBackALocaleThatIsNoLongerOffered) {
    ServiceLocator::Preferences->SetLocale("fr");
    // French was offered when the manager was made and is withdrawn before Init, which has to
    // write the change back to the preferences.
    offered = {"en-US"};
    Init();
    EXPECT_EQ(ServiceLocator::Preferences->Locale(), "en-US");
}

TEST_F(LocalizationTest, TemplatesAreNamedByQuantity) {
    schema::EntityTemplate coins;
    coins.set_entity_template_id(49774);
    coins.mutable_components()->mutable_resource();
    schema::EntityTemplateIndex names;
    (*names.mutable_entity_id_to_name())[49774] = "e_coins";
    Brickpack::BrickFile archive;
    archive.AttachGlobalMeta(names.SerializeAsString());
    archive.AddEntry(49774, coins.SerializeAsString());
    std::ostringstream bytes;
    archive.Build(bytes);
    host.PublishManifest("Data/GameData.bin", "1.4.12");
    host.files["/Assets/prod/android/GameData-1.4.012-android.bin"] = bytes.str();
    // The device still holds the manifest from SetUp, which doesn't list GameData. Without it,
    // LoadManifest has to get the new one from the host.
    std::filesystem::remove(host.DeviceFolder() / "ContentManifest.proto.bin");
    ASSERT_TRUE(Await(host.LoadManifest()));
    ServiceLocator::GlobalEntityTemplateManager = std::make_shared<EntityTemplateManager>();
    ASSERT_TRUE(Await(ServiceLocator::GlobalEntityTemplateManager->Init(host.DeviceFolder())));
    Init();

    // Without a quantity the name is singular, and 0 takes the plural. Resource puts the number in
    // front for 1500, with a thousands separator, but for 1 only when asked to.
    EXPECT_EQ(Loc::GetFriendlyName(coins), "Coin");
    EXPECT_EQ(Loc::GetFriendlyName(coins, 0), "Coins");
    EXPECT_EQ(Loc::Resource(coins, 1), "Coin");
    EXPECT_EQ(Loc::Resource(coins, 1, true), "1 Coin");
    EXPECT_EQ(Loc::Resource(coins, 1500), "1,500 Coins");
    EXPECT_EQ(Loc::GetDesc(coins), "They buy towers, and the wanderers always drop some.");
    // TearDown doesn't clear this service, so the test does it.
    ServiceLocator::GlobalEntityTemplateManager.reset();
}

TEST_F(LocalizationTest, LayoutsLookTextsUp) {
    Init();
    // The layout calls the same lookups from QML, with and without a sheet, and passes numbers
    // where C++ passes strings.
    QQmlComponent component(&QmlEngine());
    component.setData(R"(
        import QtQuick
        import Zedoza.Game
        QtObject {
            property string wave: Loc.alize("wave_id", { wave: 12 })
            property string button: Loc.alize(Loc.System, "panic_restart")
            property string percent: Loc.alize(Loc.Embedded, "prestigedialog_bodytext2", { percent: 5 })
        })",
                      {});
    // The caller owns what create returns. It is null if the QML has an error, and errorString
    // then tells which.
    const std::unique_ptr<QObject> made(component.create());
    ASSERT_TRUE(made) << component.errorString().toStdString();
    EXPECT_EQ(made->property("wave").toString(), "Wave 12");
    EXPECT_EQ(made->property("button").toString(), "Try again");
    EXPECT_TRUE(made->property("percent").toString().contains("5%"));
}
