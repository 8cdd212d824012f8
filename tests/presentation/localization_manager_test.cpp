#include "presentation/localization_manager.h"

#include <QQmlComponent>
#include <QTemporaryDir>
#include <algorithm>
#include <gtest/gtest.h>

#include "common/game_file.h"
#include "runtime/device_preferences.h"
#include "runtime/loc.h"
#include "runtime/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "schema/localization.pb.h"
#include "ui/qml_engine.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// A content host with a few French and English texts.
struct LocalizationTest : testing::Test {
    QTemporaryDir folder;
    std::vector<std::string> downloads;
    bool isHostDown = false;
    std::vector<std::string> offered{"en-US", "fr"};

    void SetUp() override {
        DevicePreferences::Open({});
        ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();
        Restart();
    }
    void TearDown() override {
        ServiceLocator::LocalizationManager.reset();
        ServiceLocator::Preferences.reset();
    }

    void Restart() {
        ServiceLocator::LocalizationManager = std::make_shared<LocalizationManager>(
            std::vector<std::string>{"en-US", "fr"},
            [this](LocalizationManager::DataFile file, bool force) { return Update(std::move(file), force); },
            [this](const std::string& locale) {
                return std::ranges::find(offered, locale) != offered.end();
            });
        ServiceLocator::LocalizationManager->EarlyInit(folder.path().toStdString());
    }

    QCoro::Task<bool> Update(LocalizationManager::DataFile file, bool force) {
        if (isHostDown) co_return false;
        if (GameFile::ExistsWithLength(file.data) && !force) co_return true;
        downloads.push_back(file.locale);
        schema::LocalizationSet texts;
        texts.set_locale(file.locale);
        auto& phrases = *(*texts.mutable_sheets())["General"].mutable_phrases();
        phrases["wave_id"] = file.locale == "fr" ? "Vague {wave}" : "Wave {wave}";
        phrases["twice"] = "{name} & {name}, {unknown}<br>%APP_NAME%";
        GameFile::WriteAllText(file.data, texts.SerializeAsString());
        co_return true;
    }
};

TEST_F(LocalizationTest, FillsPlaceholdersAndMarks) {
    ServiceLocator::LocalizationManager->Init();

    EXPECT_EQ(Loc::alize("Twice", {{"name", "Ann"}}), "Ann & Ann, {unknown}\nGorvin Hollows");

    schema::LocalizationBlob blob;
    blob.mutable_key()->set_key("twice");
    auto& inner = *(*blob.mutable_substitutions())["name"].mutable_blob();
    inner.mutable_key()->set_key("wave_id");
    (*inner.mutable_substitutions())["wave"].set_literal("7");
    EXPECT_EQ(Loc::alize(blob), "Wave 7 & Wave 7, {unknown}\nGorvin Hollows");
    EXPECT_EQ(Loc::alize(schema::LocalizationBlob()), "");
}

TEST_F(LocalizationTest, FallsBackFromTheLocaleToEnglishToTheKey) {
    ServiceLocator::Preferences->SetLocale("fr");
    EXPECT_EQ(Loc::alize(schema::System, "panic_restart"), "Try again") << "start-up texts are built in";
    EXPECT_EQ(Loc::alize("wave_id"), "General:wave_id") << "before its texts are there";

    ServiceLocator::LocalizationManager->Init();
    EXPECT_EQ(Loc::alize("Wave Id", {{"wave", "3"}}), "Vague 3");
    EXPECT_FALSE(Loc::HasKey(schema::General, "quit_prompt_header"))
        << "English is no part of the French texts";
    EXPECT_EQ(ServiceLocator::LocalizationManager->Localize(schema::General, "nothing", {}, {"rien", {}}),
              "rien");

    ServiceLocator::Preferences->SetLocale("en-US");
    isHostDown = true;
    ServiceLocator::LocalizationManager->Init();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Wave 3")
        << "all built-in sheets stand in for the host";
    EXPECT_TRUE(Loc::HasKey(schema::Embedded, "buttontext_ok"));
}

TEST_F(LocalizationTest, KeepsTheTextsOfTheLastStartAndReplacesDamagedOnes) {
    ServiceLocator::Preferences->SetLocale("fr");
    ServiceLocator::LocalizationManager->Init();
    Restart();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Vague 3");

    GameFile::WriteAllText((folder.path() + "/LocData-fr.bin").toStdString(), "\xff damaged");
    Restart();
    ServiceLocator::LocalizationManager->Init();
    EXPECT_EQ(Loc::alize("wave_id", {{"wave", "3"}}), "Vague 3");
    EXPECT_EQ(downloads, (std::vector<std::string>{"fr", "fr"}));
}

TEST_F(LocalizationTest, TakesBackALocaleThatIsNoLongerOffered) {
    ServiceLocator::Preferences->SetLocale("fr");
    offered = {"en-US"};
    ServiceLocator::LocalizationManager->Init();
    EXPECT_EQ(ServiceLocator::Preferences->Locale(), "en-US");
}

TEST_F(LocalizationTest, LayoutsLookTextsUp) {
    isHostDown = true;
    ServiceLocator::LocalizationManager->Init();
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
    const std::unique_ptr<QObject> made(component.create());
    ASSERT_TRUE(made) << component.errorString().toStdString();
    EXPECT_EQ(made->property("wave").toString(), "Wave 12");
    EXPECT_EQ(made->property("button").toString(), "Try again");
    EXPECT_TRUE(made->property("percent").toString().contains("5%"));
}
