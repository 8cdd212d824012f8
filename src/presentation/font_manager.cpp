#include "presentation/font_manager.h"

#include <QFont>
#include <QFontDatabase>
#include <array>

#include "runtime/logging/logger.h"
#include "runtime/resources.h"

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

QStringList AddFont(const std::filesystem::path& file) {
    return QFontDatabase::applicationFontFamilies(
        QFontDatabase::addApplicationFont(QString::fromStdString(file.string())));
}

std::string FontPath(std::string_view folder) { return Text("Fonts/LanguageFonts/", folder, "/Static"); }

std::optional<std::filesystem::path> FindFont(std::string_view folder) {
    const auto file = FindResource(FontPath(folder), ".otf");
    return file ? file : FindResource(FontPath(folder), ".ttf");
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

QCoro::Task<bool> FontManager::EarlyInit(std::string locale) {
    if (!FindFont(MapOneSkyLocaleToFontFolderName(locale))) co_return true;
    co_return co_await OnSetLocale(locale);
}

QCoro::Task<bool> FontManager::OnSetLocale(std::string locale) {
    const std::string_view folder = MapOneSkyLocaleToFontFolderName(locale);
    if (folder.empty()) co_return true;

    const auto file = FindFont(folder);
    const QStringList families = file ? AddFont(*file) : QStringList();
    if (families.isEmpty()) {
        log.Error("Failed to load font, we may fail to show characters or fail to load the game: ",
                  FontPath(folder));
        co_return false;
    }
    for (const QString& family : InterfaceFamilies()) AddFontFallback(family, families.front());
    co_return true;
}

}
