#pragma once

#include <QCoroTask>
#include <string>
#include <string_view>

namespace Zedoza::Game {

// Lets every text show the characters of the player's language: its font in assets/Fonts/LanguageFonts steps
// in where the interface's own fonts lack one.
class FontManager {
public:
    // Leaves a font that isn't on the device to Init: the locale is not settled yet.
    QCoro::Task<bool> EarlyInit(std::string locale);
    QCoro::Task<bool> Init(std::string locale) { return OnSetLocale(std::move(locale)); }

    // True when the locale's font is in place or the locale needs none.
    QCoro::Task<bool> OnSetLocale(std::string locale);

    // Empty for the languages that need no font of their own.
    static std::string_view MapOneSkyLocaleToFontFolderName(std::string_view locale);
};

}
