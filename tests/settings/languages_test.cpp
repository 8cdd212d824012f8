/*
 * Changes the game's language the way a player would and checks what is then on screen, and tests
 * the translation compiler and the locale tables without a running game. The fixture's tests tap
 * through the settings, let the game restart and then look for translated words, number forms or
 * fonts. Where the device's locale matters, it is set before the game opens. The remaining tests
 * pass small texts or the baked ones to CompileTranslation and compare the merged phrases and the
 * list of gaps.
 */
#include <QFont>
#include <QGlyphRun>
#include <QRawFont>
#include <QTextLayout>

#include "common/files/game_file.h"
#include "content/build/translation_compiler.h"
#include "core/main_game.h"
#include "play/game_test.h"
#include "player/player.h"
#include "presentation/font_manager.h"
#include "presentation/locale_utils.h"
#include "presentation/localization_manager.h"
#include "runtime/application.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/texts/baked_texts.h"
#include "ui/texts/format.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

struct LanguagesTest : GameTest {
    // Needs the settings to be open and leaves them open again in the new language, so a caller
    // can look for the translated header straight away.
    void Choose(const char* language) {
        Tap("languageButton");
        TapText(language);
        Tap("confirmButton");
        // The old battle is still there when the button is tapped. Without this wait,
        // WaitForBattle could be content with it and the next tap would land before the restart.
        WaitUntil([this] { return Game().IsRestartWanted(); });
        WaitForBattle();
        Tap("settingsButton");
    }
};

// The font that really draws it in a label.
QString FamilyOf(const QString& text) {
    // The QFont would only repeat the family that was asked for. Laying out a line makes Qt choose
    // a font for the glyphs, falling back where Quicksand lacks them, and the first glyph run
    // names that choice. For an empty text value(0) yields an empty run and so an empty name.
    QTextLayout layout(text, QFont("Quicksand"));
    layout.beginLayout();
    layout.createLine();
    layout.endLayout();
    return layout.glyphRuns().value(0).rawFont().familyName();
}

}

TEST_F(LanguagesTest, AChangeIsConfirmedFirst) {
    Open();
    Tap("settingsButton");
    Tap("languageButton");
    Picture("Languages");
    // Tapping the language in use opens no confirmation, so the test takes whichever of the two is
    // not set.
    TapText(ServiceLocator::Preferences->Locale() == "de" ? "English" : "Deutsch");
    Picture("LanguageChange");
    EXPECT_EQ(TopDialog(), "ConfirmDialog");
    EXPECT_FALSE(Game().IsRestartWanted());
}

TEST_F(LanguagesTest, ThePlayerChoosesOneAndIsBackInIt) {
    Given([](Player& player) { player.ProgressWaves(20); });
    Tap("settingsButton");
    Tap("languageButton");
    TapText("English");
    EXPECT_EQ(TopDialog(), "LocaleDialog") << "it is spoken already";
    TapText("Deutsch");
    // The first press closes the confirmation, the second the list of languages. That leaves the
    // settings on screen for Choose, and the locale is unchanged because nothing was confirmed.
    PressBack();
    PressBack();
    EXPECT_EQ(ServiceLocator::Preferences->Locale(), "en-US");

    Choose("Deutsch");
    EXPECT_TRUE(Shows("Einstellungen"));
    // The digits are grouped the German way, as no device locale is set here.
    // NumbersKeepTheDevicesForm shows the other case.
    EXPECT_EQ(Format::Number(1500), "1.500");
    // The Russian font must still be absent at this point, or the check of the family below would
    // not prove that choosing Russian fetches it.
    EXPECT_TRUE(FontManager::NeedsToDownloadFonts("ru"));

    Choose("Русский");
    EXPECT_TRUE(Shows("Настройки"));
    EXPECT_EQ(FamilyOf("Настройки"), "Hollow Cyrillic");
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 20);
}

TEST_F(LanguagesTest, TemplatesAndSpansOfTimeAreTranslated) {
    Device::Current().locale = "de_DE";
    Given([](Player& player) { player.ProgressWaves(12); });
    // 29 hours are one day and five hours. No-break spaces hold each number to its unit, while the
    // plain space between the two pairs may still wrap.
    EXPECT_EQ(Format::Duration(std::chrono::hours(29)), "1\u00a0Tg. 5\u00a0Std.");
    Tap("towerMenuButton");
    Step(1);
    EXPECT_TRUE(Shows("Türme: Nussknaller"));
    TapText("Haselzwillinge");
    WaitUntil([this] { return Shows("Zwei Rohre, eine Meinung."); });
}

TEST_F(LanguagesTest, NumbersKeepTheDevicesForm) {
    Device::Current().locale = "en_US";
    Open();
    Tap("settingsButton");
    Choose("Deutsch");
    EXPECT_TRUE(Shows("Einstellungen"));
    // The words follow the chosen language, but the comma of the device's en_US stays.
    EXPECT_EQ(Format::Number(1500), "1,500");
}

TEST_F(LanguagesTest, TheFirstStartSpeaksTheDevicesAndDamagedFilesHeal) {
    Device::Current().locale = "ru_RU";
    Open();
    EXPECT_EQ(Loc::alize("settings_header"), "Настройки");

    // Announced before the restart, since that is when the spoiled text file is read and the error
    // is logged.
    ExpectError("Failed to read the loc data file");
    const auto font = Application::DataFolder() / "Font-Russian-Static.bin";
    for (const auto& file : {font, Application::DataFolder() / "LocData-ru.bin"})
        GameFile::WriteAllText(file, "\xff spoiled");
    Restart();
    EXPECT_EQ(Loc::alize("settings_header"), "Настройки");
    // The spoiled text is nine bytes long, so a size above 10,000 shows that the font was fetched
    // anew and not merely ignored.
    EXPECT_GT(std::filesystem::file_size(font), 10'000u);
}

TEST_F(LanguagesTest, TextsThatAreOnTheirWayAreNotMissed) {
    Open();
    ServiceLocator::Preferences->SetLocale("de");
    // Init is called without a restart, so the fetch runs beside a game that is already showing
    // texts. Until the result is ready, lookups still answer in English.
    const auto fetching = ServiceLocator::LocalizationManager->Init();
    EXPECT_EQ(Loc::alize("settings_header"), "Settings");
    WaitUntil([&] { return fetching.isReady(); });
    EXPECT_EQ(Loc::alize("settings_header"), "Einstellungen");
}

TEST_F(LanguagesTest, AHostThatFailsStillGivesAReadableStart) {
    Open();
    AllowError("");
    ExpectError("Failed to load font");
    // Set before the choice, because the restart inside Choose is what requests the Russian texts
    // and font.
    SetBackend({.losesRequestsOf = "GET /Assets"});
    Tap("settingsButton");
    Choose("Русский");
    EXPECT_TRUE(Shows("Settings"));
    EXPECT_TRUE(Loc::HasKey(schema::General, "e_hollow_path")) << "or the map would show the key";

    SetBackend({});
    // Nobody chooses again here. The preference outlived the failed download, so a plain restart
    // with a working host is enough.
    Restart();
    EXPECT_EQ(Loc::alize("settings_header"), "Настройки") << "the choice has waited";
}

TEST(Translations, AreCompleteAndTheFontsHaveTheirLetters) {
    const auto english = ReadAllBakedTexts();
    for (const std::string& locale : LocalizationManager::ReadConfiguredLocales()) {
        // Created anew for each locale and before its texts are read, so that the errors logged
        // while parsing are put down to the right language.
        const LogRecorder log;
        const bool isEnglish = locale == english->locale();
        // The English texts lie in the folder itself, the others in a subfolder named after the
        // locale. English is thus compared with itself.
        const auto [texts, gaps] = CompileTranslation(
            locale, *ReadAllBakedTexts(isEnglish ? "Localization" : "Localization/" + locale), *english);
        EXPECT_TRUE(gaps.empty()) << "In assets/Localization/" << locale << ":\n" << gaps;
        for (const LogRecorder::Line& line : log.lines)  // a key that stands there twice
            if (line.level >= LogLevel::Error) ADD_FAILURE() << "For " << locale << ": " << line.message;

        QString letters;
        for (const auto& [name, sheet] : texts.sheets())
            for (const auto& [key, text] : sheet.phrases()) letters += ToQt(text);
        const auto font = [](const std::filesystem::path& file) { return QRawFont(ToQt(file.string()), 20); };
        // A font file that can't be loaded gives an invalid QRawFont, which supports no character.
        // A locale without its own font therefore passes only if the usual faces have its letters.
        const QRawFont own = font(ResourceRoot() / "../gamedata/fonts" /
                                  FontManager::MapOneSkyLocaleToFontFolderName(locale) / "Static.ttf");
        for (const char* face : {"Quicksand-Bold.ttf", "CherryBomb-Regular.otf"}) {
            const QRawFont usual = font(ResourceRoot() / "Fonts" / face);
            // The set reduces the texts to their distinct letters, so a missing one is reported
            // once per face and locale.
            for (const QChar letter : QSet<QChar>(letters.begin(), letters.end()))
                EXPECT_TRUE(usual.supportsCharacter(letter) || own.supportsCharacter(letter))
                    << face << " lacks " << QString(letter).toStdString() << " for " << locale;
        }
    }
}

// Parses lines of the form key=text into a set whose one sheet is called General.
static schema::LocalizationSet GeneralTexts(const char* lines) {
    schema::LocalizationSet texts;
    (*texts.mutable_sheets())["General"] = ParseBakedSheet("General", lines);
    return texts;
}

// "a" has the same placeholder in both languages, so the German stays. "b" uses {m} where English
// has {n}, is called unfit and replaced by the English. "c" is missing and filled in, and "d",
// unknown to English, is dropped and listed by its key alone.
TEST(Translations, AreFilledUpWithEnglishAndListTheirGaps) {
    const auto [texts, gaps] = CompileTranslation("de", GeneralTexts("a=Welle {n}\nb={m} Münzen\nd=Alt"),
                                                  GeneralTexts("a=Wave {n}\nb={n} coins\nc=New"));
    const auto& phrases = texts.sheets().at("General").phrases();
    // A protobuf map has no fixed order, so the phrases are copied into a sorted map before they
    // are compared.
    EXPECT_EQ((std::map<std::string, std::string>(phrases.begin(), phrases.end())),
              (std::map<std::string, std::string>{{"a", "Welle {n}"}, {"b", "{n} coins"}, {"c", "New"}}));
    EXPECT_EQ(gaps, "General missing c=New\nGeneral unfit b={n} coins\nGeneral unused d\n");
}

TEST(Translations, HoldSmallRussianWordsByTheirNeighbours) {
    // The English text carries the same tag and placeholder as the Russian, since a translation
    // with other placeholders would be replaced and there would be nothing to look at.
    const auto [texts, gaps] = CompileTranslation(
        "ru", GeneralTexts("a=И не из-за <strong>в</strong> башне, но кто-то бы шёл — на {n}"),
        GeneralTexts("a=<strong>{n}</strong>"));
    // Short words such as "не" and "на" are tied to the word after them, while the particle "бы"
    // and the dash are tied to the word before. Next to a tag the plain space stays, as after
    // "из-за" and around the marked "в".
    EXPECT_EQ(texts.sheets().at("General").phrases().at("a"),
              "И\u00a0не\u00a0из-за <strong>в</strong> башне, но\u00a0кто-то\u00a0бы шёл\u00a0— на\u00a0{n}");
}

TEST(LocaleTables, NameAndMapTheCodes) {
    using namespace LocaleUtils;
    // The rows cover the edges too: a code the table doesn't know, qq-QQ, comes back unchanged,
    // the old Hebrew code iw becomes he, and de-DE passes through for "web".
    for (const auto& [found, meant] : std::initializer_list<std::pair<std::string, const char*>>{
             {GetLocaleNameInNativeLanguage("es-419"), "Español"},
             {GetLocaleNameInNativeLanguage("fr-CA"), "Français (Canada)"},
             {GetLocaleNameInNativeLanguage("es-MX"), "Español (México)"},
             {GetLocaleNameInNativeLanguage("uk"), "Українська"},
             {GetLocaleNameInNativeLanguage("qq-QQ"), "qq-QQ"},
             {MapStoreLocaleToOneSkyLocale("iw-IL", "android"), "he"},
             {MapStoreLocaleToOneSkyLocale("es-ES", "ios"), "es-419"},
             {MapStoreLocaleToOneSkyLocale("de-DE", "web"), "de-DE"},
             {MapOneSkyLocaleToIOSAppStoreLocale("es-419"), "es-MX"},
             {MapIOSAppStoreLocaleToGooglePlayStoreLocale("ru"), "ru-RU"},
         })
        EXPECT_EQ(found, meant);
    // Converted first, because a QString counts UTF-16 units, whereas the size of a std::string
    // would count the bytes of its UTF-8.
    EXPECT_EQ(ToQt(GetCurrencyCharacterString()).size(), 49);
}
