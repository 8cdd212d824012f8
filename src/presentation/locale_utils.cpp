/*
 * Turns a device's language and region into the code of a translation, and builds the names under
 * which a locale's texts are listed and hosted.
 */
#include "presentation/locale_utils.h"

#include <algorithm>
#include <array>

#include "common/texts/text.h"

namespace Zedoza::Game::LocaleUtils {

static bool IsOneOf(std::string_view text, std::initializer_list<std::string_view> texts) {
    return std::ranges::find(texts, text) != texts.end();
}

std::string MapPreciseLocaleToOneSkyLocale(std::string_view language, std::string_view region,
                                           std::string languageId) {
    if (language == "en") return "en-US";
    if (language == "es") return "es-419";
    if (language == "pt") return "pt-BR";
    // Traditional characters for these three regions, simplified ones for all others, an empty
    // region included.
    if (language == "zh") return IsOneOf(region, {"TW", "HK", "MO"}) ? "zh-TW" : "zh-CN";
    // The region is dropped: "de_AT" gives "de". Languages without a rule keep it, so "sv_SE"
    // gives "sv-SE".
    if (IsOneOf(language, {"fr", "de", "it", "ja", "ko", "ru"})) return std::string(language);
    std::ranges::replace(languageId, '_', '-');
    return languageId;
}

std::string GetManifestKey(std::string_view locale) { return Text("Localization-", locale, ".bin"); }

std::string GetManifestFileName(std::string_view locale, std::string_view version,
                                std::string_view platform) {
    return Text("Localization-", locale, "-", version, "-", platform, ".bin");
}

}
