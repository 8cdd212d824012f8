/*
 * Finds, fetches and registers the extra font that a locale needs, then makes it a fallback of the
 * interface's own families. A locale leads to a folder, the folder to a key, and the key to a file
 * in the data folder. EarlyInit uses only what is already there, while OnSetLocale asks the
 * content host first and then hands the file to UseFont. The heading family is static, so all
 * instances share it.
 */
#include "presentation/font_manager.h"

#include <QFile>
#include <QFont>
#include <QFontDatabase>
#include <QHash>
#include <array>

#include "common/files/game_file.h"
#include "common/texts/qt_text.h"
#include "content/archive/manifest_manager.h"
#include "presentation/locale_utils.h"
#include "runtime/application.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/tasks/patience.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.FontManager");

struct FontFolder {
    std::string_view locale, name;
};
constexpr std::array FontFolders{
    FontFolder{"zh-CN", "SimplifiedChinese"},
    FontFolder{"zh-TW", "TraditionalChinese"},
    FontFolder{"ja", "Japanese"},
    FontFolder{"ko", "Korean"},
    FontFolder{"ru", "Russian"},
};

constexpr std::string_view LanguageFontsFolder = "Assets/Art/UI/Fonts/LanguageFonts/";

std::string KeyOf(std::string_view folder, std::string_view font) {
    // An empty key means that the locale needs no font of its own; callers test for that before
    // they touch a file.
    return folder.empty() ? "" : Text(LanguageFontsFolder, folder, "/", font, ".asset");
}

// How the content host and the device name it: "Russian-Static".
std::string NameOf(std::string_view key) {
    // data() passes no length, which works because the view covers a whole string literal with its
    // closing null.
    return QString::fromUtf8(key)
        .remove(LanguageFontsFolder.data())
        .remove(".asset")
        .replace('/', '-')
        .toStdString();
}

std::filesystem::path FileOf(std::string_view key) {
    return Application::DataFolder() / Text("Font-", NameOf(key), ".bin");
}

// The key is taken by value: a coroutine outlives the call that starts it, and a reference could
// dangle once it is suspended. Exceptions end here as false, so that OnSetLocale can still try an
// older file.
QCoro::Task<bool> Download(std::string key, bool force) {
    const std::string name = NameOf(key);
    const auto address = [name](const ApplicationVersion& version) {
        return Text(Environment::Current->AssetPath(), "LanguageFonts/", name, "-", version.ToVersionString(),
                    "-", Environment::Platform(), ".bin");
    };
    try {
        const auto file = co_await ManifestManager::LoadFileDefinedInManifest(
            Text("LanguageFonts/", name, ".bin"),
            Application::DataFolder() / Text("FontVersion-", name, ".txt"), FileOf(key), address, force);
        co_return file.succeeded;
    } catch (const std::exception& error) {
        log.Error("Failed to store the font ", name, ": ", error.what());
        co_return false;
    }
}

// Its family; empty for a file that is no font. Qt keeps a font until the program ends, so each goes in once.
QString AddFont(const std::filesystem::path& path) {
    // Keyed by content and not by path, since a download can put a new font in the same file.
    // Bytes that Qt refuses are kept with an empty family, so they aren't tried again, but a
    // repaired file is.
    static QHash<QByteArray, QString> families;  // by the file's bytes
    QFile file(ToQt(path.string()));
    if (!file.open(QFile::ReadOnly)) return {};
    const QByteArray bytes = file.readAll();
    if (!families.contains(bytes))
        families[bytes] =
            QFontDatabase::applicationFontFamilies(QFontDatabase::addApplicationFontFromData(bytes)).value(0);
    return families[bytes];
}

QStringList InterfaceFamilies() {
    QStringList families;
    for (const char* extension : {".otf", ".ttf"})
        for (const std::string& font : ListResources("Fonts", extension))
            families += AddFont(*FindResource(font, extension));
    return families;
}

// The latest comes first: Chinese and Japanese draw many characters differently.
void AddFontFallback(const QString& family, const QString& fallback) {
    // Qt keeps substitutes in lower case, hence toLower, and only appends to a list, so the old
    // one must go before a new order can take hold. Going from Japanese to Chinese and back moves
    // Japanese to the front again.
    QStringList fallbacks = QFont::substitutes(family);
    fallbacks.removeAll(fallback.toLower());
    fallbacks.prepend(fallback);
    QFont::removeSubstitutions(family);
    QFont::insertSubstitutions(family, fallbacks);
}
}

std::string_view FontManager::MapOneSkyLocaleToFontFolderName(std::string_view locale) {
    for (const FontFolder& folder : FontFolders)
        if (folder.locale == locale) return folder.name;
    return {};
}

std::string FontManager::GetStaticFontAddressablePath(std::string_view locale) {
    return KeyOf(MapOneSkyLocaleToFontFolderName(locale), "Static");
}

std::string FontManager::GetDynamicFontAddressablePath(std::string_view locale) {
    return KeyOf(MapOneSkyLocaleToFontFolderName(locale), "Dynamic");
}

std::vector<std::string> FontManager::GetDefaultStaticFontFallbackPaths() {
    return {KeyOf("LocaleMenu", "LocaleMenuFromKR"), KeyOf("LocaleMenu", "7B80")};
}

bool FontManager::IsAddressableDownloaded(std::string_view key) {
    // Says nothing about whether the file is a readable font; that shows only when AddFont loads
    // it.
    return GameFile::ExistsWithLength(FileOf(key));
}

// Expects a locale that has a key. If the file can't be used it returns before anything changes,
// so the fallbacks and the heading family stay as they were.
bool FontManager::UseFont(std::string_view locale) {
    const QString font = AddFont(FileOf(GetStaticFontAddressablePath(locale)));
    if (font.isEmpty()) return false;
    const QStringList families = InterfaceFamilies();
    for (const QString& family : families) AddFontFallback(family, font);
    headingFamily_.clear();
    if (locale == "ru") {
        // Russian headings take the downloaded font first, so that font in turn needs a fallback
        // to the interface's. This takes at least one interface font among the resources.
        AddFontFallback(font, families.front());  // for names with accents
        headingFamily_ = font;
    }
    return true;
}

bool FontManager::NeedsToDownloadFonts(std::string_view locale) {
    const std::string key = GetStaticFontAddressablePath(locale);
    return !key.empty() && !IsAddressableDownloaded(key);
}

QCoro::Task<bool> FontManager::EarlyInit(std::string locale) {
    headingFamily_.clear();
    // The key is tested as well because NeedsToDownloadFonts is also false for a locale that needs
    // no font. The result of UseFont is dropped: the answer is true either way.
    if (!GetStaticFontAddressablePath(locale).empty() && !NeedsToDownloadFonts(locale)) UseFont(locale);
    co_return true;
}

QCoro::Task<bool> FontManager::OnSetLocale(std::string locale) {
    const std::string key = GetStaticFontAddressablePath(locale);
    if (key.empty()) {
        // Only the heading family is reset; fallbacks added for earlier locales stay in Qt's
        // lists.
        headingFamily_.clear();
        co_return true;
    }

    // Where the host fails, an older file serves. Only force fetches a damaged one again.
    for (const bool force : {false, true}) {
        const bool isUpToDate = co_await AnswerWithin(LocaleUtils::HostPatience, Download(key, force), false);
        if (UseFont(locale)) co_return true;
        // The second round is for a download that succeeded but left a file that Qt can't read.
        // When the download itself failed, forcing it would only ask the same host again.
        if (!isUpToDate) break;
    }
    log.Error("Failed to load font, we may fail to show characters or fail to load the game: ", key);
    co_return false;
}

}
