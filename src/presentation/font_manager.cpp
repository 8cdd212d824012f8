#include "presentation/font_manager.h"

#include <QFontDatabase>
#include <QGuiApplication>
#include <array>

#include "runtime/logger.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.FontManager");

struct FontFolder {
    std::string_view locale, name;
};
constexpr std::array FontFolders{FontFolder{"zh-CN", "SimplifiedChinese"},
                                 FontFolder{"zh-TW", "TraditionalChinese"}, FontFolder{"ja", "Japanese"},
                                 FontFolder{"ko", "Korean"}, FontFolder{"ru", "Russian"}};

std::string_view FontManager::MapOneSkyLocaleToFontFolderName(std::string_view locale) {
    for (const FontFolder& folder : FontFolders)
        if (folder.locale == locale) return folder.name;
    log.Debug("Couldn't find appropriate font folder for ", locale, ", returning empty string");
    return {};
}

QCoro::Task<bool> FontManager::OnSetLocale(std::string locale) {
    const std::string_view folder = MapOneSkyLocaleToFontFolderName(locale);
    if (folder.empty()) co_return true;

    const auto file = FindResource(Text("Fonts/LanguageFonts/", folder, "/Static"), ".ttf");
    const int font = file ? QFontDatabase::addApplicationFont(QString::fromStdString(file->string())) : -1;
    const QStringList families = QFontDatabase::applicationFontFamilies(font);
    if (families.isEmpty()) {
        log.Error("Failed to load font, we may fail to show characters or fail to load the game: ", folder);
        co_return false;
    }
    // The latest font comes first, once.
    const QString defaultFamily = QGuiApplication::font().family();
    QStringList fallbacks = QFont::substitutes(defaultFamily);
    if (!fallbacks.contains(families.front(), Qt::CaseInsensitive)) fallbacks.prepend(families.front());
    QFont::removeSubstitutions(defaultFamily);
    QFont::insertSubstitutions(defaultFamily, fallbacks);
    co_return true;
}

}
