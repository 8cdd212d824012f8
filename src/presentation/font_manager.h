#pragma once

#include <QCoroTask>
#include <QString>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza::Game {

// Lets every text show the characters of the player's language. Where the interface's own fonts lack one, a
// font from the content host steps in; it stays on the device. Without it the device's fonts do.
class FontManager {
public:
    // Leaves a font that isn't on the device, or is damaged, to Init.
    QCoro::Task<bool> EarlyInit(std::string locale);
    QCoro::Task<bool> Init(std::string locale) { return OnSetLocale(std::move(locale)); }

    // True when the locale's font is in place or the locale needs none.
    QCoro::Task<bool> OnSetLocale(std::string locale);

    // The family that headings take before their own, since its digits and marks match the language's
    // letters; mostly none.
    static QString HeadingFamily() { return headingFamily_; }

    static bool NeedsToDownloadFonts(std::string_view locale);
    static bool IsAddressableDownloaded(std::string_view key);

    // A font's key: "Assets/Art/UI/Fonts/LanguageFonts/Russian/Static.asset". Names and keys are empty for
    // the languages that need no font of their own.
    static std::string_view MapOneSkyLocaleToFontFolderName(std::string_view locale);
    static std::string GetStaticFontAddressablePath(std::string_view locale);
    // Waits for fonts that are drawn on demand.
    static std::string GetDynamicFontAddressablePath(std::string_view locale);
    // Waits for a menu in all scripts.
    static std::vector<std::string> GetDefaultStaticFontFallbackPaths();  // for the names of all languages

private:
    static bool UseFont(std::string_view locale);

    static inline QString headingFamily_;
};

}
