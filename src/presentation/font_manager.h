#pragma once

#include <QCoroTask>
#include <string>
#include <string_view>

namespace Zedoza::Game {

// Gives every text the characters of the player's language: the font of that language in
// assets/Fonts/LanguageFonts steps in wherever the default font has no glyph.
class FontManager {
public:
    QCoro::Task<bool> EarlyInit(std::string locale) { return OnSetLocale(std::move(locale)); }
    QCoro::Task<bool> Init(std::string locale) { return OnSetLocale(std::move(locale)); }

    // True when the locale's font is in place or the locale needs none.
    QCoro::Task<bool> OnSetLocale(std::string locale);

    // Empty for the languages that the default font covers.
    static std::string_view MapOneSkyLocaleToFontFolderName(std::string_view locale);
};

}
