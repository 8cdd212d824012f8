// The tables of LocaleUtils.

#include <QLocale>
#include <algorithm>
#include <optional>
#include <span>

#include "presentation/locale_utils.h"

namespace Zedoza::Game::LocaleUtils {

namespace {

using Row = std::pair<std::string_view, std::string_view>;

// clang-format off
constexpr Row ShortNames[] = {{"en-US", "English"}, {"es-419", "Español"}, {"pt-BR", "Português"}};
// As the translation service writes them; Qt knows the names of all other languages.
constexpr Row NativeNames[] = {
    {"en-US", "English (United States)"}, {"zh-CN", "简体中文"}, {"zh-TW", "繁體中文"}, {"fr", "Français"},
    {"de", "Deutsch"}, {"es-419", "Español (Latinoamérica)"}, {"ar", "العربية"}, {"hi-IN", "हिन्दी (भारत)"},
    {"hy", "Հայերէն"}, {"be-BY", "Беларуская (Беларусь)"}, {"bn", "বাংলা"}, {"my", "ဗမာ"},
    {"cs", "Čeština"}, {"da", "Dansk"}, {"nl", "Nederlands"}, {"et-EE", "Eesti (Eesti)"}, {"fi", "Suomi"},
    {"ka", "ქართული"}, {"el", "Ελληνικά"}, {"he", "עברית"}, {"hu", "Magyar"}, {"it", "Italiano"},
    {"ja", "日本語"}, {"ko", "한국어"}, {"ky", "Кыргызча"}, {"lo", "ພາສາລາວ"}, {"lv-LV", "Latviešu (Latvija)"},
    {"lt-LT", "Lietuvių (Lietuva)"}, {"mr", "मराठी"}, {"pl", "Polski"}, {"ru", "Русский"},
    {"sr-RS", "Српски (Србија)"}, {"si", "සිංහල"}, {"sl-SI", "Slovenščina (Slovenija)"},
    {"sw-KE", "Kiswahili (Kenya)"}, {"sv", "Svenska"}, {"tr", "Türkçe"}, {"pt-BR", "Português (Brasil)"},
    {"", "Europanto"}, {"tpi", "Tok Pisin"}, {"en-GB", "English (United Kingdom)"},
    {"sr-ME", "Српски (Црна Гора)"},
};

// Only codes that differ have a row; "pt-BR" or "fr" pass through unchanged.
constexpr Row EngineCodes[] = {{"es-419", "es"}, {"en-US", "en"}};
// Read in both directions. Forward, the first row of a code counts: "es-419" gives "es-MX", and
// "en-US" stays "en-US" only because that row stands before "en-GB". Backward, each store code
// finds its own row, so "es-ES" gives "es-419" and "en-GB" gives "en-US".
constexpr Row IOSCodes[] = {
    {"hi-IN", "hi"}, {"zh-CN", "zh-Hans"}, {"zh-TW", "zh-Hant"}, {"fr", "fr-FR"}, {"de", "de-DE"},
    {"ar", "ar-SA"}, {"es-419", "es-MX"}, {"es-419", "es-ES"}, {"pt-BR", "pt-BR"}, {"pt-BR", "pt-PT"},
    {"en-US", "en-US"}, {"en-US", "en-GB"}, {"en-US", "en-CA"}, {"en-US", "en-AU"},
};
// No code is repeated on either side, so "he" gives "iw-IL" and "iw-IL" gives "he" again. A second
// row for a code would break one of the two directions.
constexpr Row GooglePlayCodes[] = {
    {"be-BY", "be"}, {"bn", "bn-BD"}, {"cs", "cs-CZ"}, {"da", "da-DK"}, {"de", "de-DE"}, {"el", "el-GR"},
    {"et-EE", "et"}, {"fi", "fi-FL"}, {"fr", "fr-FR"}, {"he", "iw-IL"}, {"hi", "hi-IN"}, {"hu", "hu-HU"},
    {"hy", "hy-AM"}, {"it", "it-IT"}, {"ja", "ja-JP"}, {"ka", "ka-GE"}, {"ko", "ko-KR"}, {"ky", "ky-KG"},
    {"lo", "lo-LA"}, {"lt-LT", "lt"}, {"lv-LV", "lv"}, {"mr", "mr-IN"}, {"my", "my-MM"}, {"nl", "nl-NL"},
    {"no", "no-NO"}, {"pl", "pl-PL"}, {"ru", "ru-RU"}, {"si", "si-LK"}, {"sl-SI", "sl"}, {"sr-RS", "sr"},
    {"sv", "sv-SE"}, {"sw-KE", "sw"}, {"tr", "tr-TR"},
};

// Codes as the store writes them. Several can lead to one translation: "en-AU", "en-CA", "en-GB"
// and "en-US" all map back to "en-US".
constexpr const char* IOSListings[] = {
    "ar-SA", "ca", "zh-Hans", "zh-Hant", "hr", "cs", "da", "nl-NL", "en-AU", "en-CA", "en-GB", "en-US",
    "fi", "fr-CA", "fr-FR", "de-DE", "el", "he", "hi", "hu", "id", "it", "ja", "ko", "ms", "no", "pl",
    "pt-BR", "pt-PT", "ro", "ru", "sk", "es-MX", "es-ES", "sv", "th", "tr", "uk", "vi",
};
// Store codes as well: "iw-IL" maps back to "he", while "zh-HK" has no row in GooglePlayCodes and
// stays as it is.
constexpr const char* GooglePlayListings[] = {
    "de-DE", "en-US", "es-ES", "fr-FR", "iw-IL", "hi-IN", "it-IT", "ja-JP", "ko-KR", "my-MM", "nl-NL",
    "pt-BR", "pt-PT", "ru-RU", "sv-SE", "tr-TR", "zh-HK",
};

// Both ends belong to a range, so 0x0020 to 0x007E gives 95 characters, and a single character
// stands there twice. Order and overlaps don't matter, as the ranges end up in a set.
constexpr std::pair<char32_t, char32_t> DefaultRanges[] = {  // first and last
    {0x0020, 0x007E}, {0x00A0, 0x00FF}, {0x2000, 0x200F}, {0x2012, 0x2022}, {0x2026, 0x2026},
    {0x202A, 0x2030}, {0x2032, 0x2034}, {0x2039, 0x203A}, {0x203C, 0x203C}, {0x203E, 0x203E},
    {0x2044, 0x2044}, {0x205E, 0x205E}, {0x206A, 0x206F}, {0x20AC, 0x20AC}, {0x2122, 0x2122},
    {0x25A1, 0x25A1}, {0x0152, 0x0152}, {0x0153, 0x0153}, {0x0158, 0x0158}, {0x0159, 0x0159},
};
// Only the single characters count, not the symbols as wholes, so spelled-out entries do no harm.
// Their order decides the order of GetCurrencyCharacterString.
constexpr std::u32string_view CurrencySymbols[] = {
    U"؋", U"Ar", U"฿", U"B/.", U"Br", U"ruble", U"₿", U"Bs.S.", U"₵", U"¢", U"c", U"Ch.", U"₡", U"C$", U"D",
    U"ден", U"دج", U".د.ب", U"د.ع", U"د.أ", U"د.ك", U".د", U"дин", U"د.ت", U"د.م.", U"د.إ", U"Db", U"$",
    U"peso", U"₫", U"֏", U"Esc", U"€", U"ƒ", U"Netherlands Antillean guilder (NAƒ)", U"Ft", U"FBu", U"FCFA",
    U"CFA", U"F, Fr, fr", U"FRw", U"G", U"gr", U"₲", U"h", U"₴", U"₭", U"Kč", U"kr", U"kn", U"Kz", U"K",
    U"ლ₾", U"L", U"Le", U"лв.", U"E, L (sing.)", U"lp", U"₺", U"M", U"₼", U"KM", U"MT", U"₥", U"Nfk", U"₦",
    U"Nu.", U"UM", U"T$", U"MOP$", U"p", U"₱", U"pt", U"£", U"LL", U"P", U"Q", U"q", U"R", U"R$", U"﷼",
    U"ر.ع.", U"ر.ق", U"ر.س", U"ر.ي", U"៛", U"RM", U"₽", U"Rf.", U"₹", U"₨", U"SRe", U"Rp", U"₪", U"Tsh",
    U"Ksh", U"Sh.So.", U"USh", U"S/", U"SDR", U"৳", U"WS$", U"₮", U"VT", U"₩", U"¥￥", U"zł",
};
// clang-format on

// The first row counts.
std::optional<std::string_view> Find(std::span<const Row> table, std::string_view first) {
    const auto row = std::ranges::find(table, first, &Row::first);
    // The view points at a literal of the table, so it stays valid after the call.
    return row == table.end() ? std::nullopt : std::optional(row->second);
}

// Returns a string of its own because a code without a row comes from the caller's view, which may
// not live as long.
std::string Map(std::span<const Row> table, std::string_view first) {
    return std::string(Find(table, first).value_or(first));
}

// The same search by the second column: with IOSCodes, "pt-PT" finds its row and gives "pt-BR".
std::string MapBack(std::span<const Row> table, std::string_view second) {
    const auto row = std::ranges::find(table, second, &Row::second);
    return std::string(row == table.end() ? second : row->first);
}

}

// Short names win where a language needs no region: "en-US" is "English" here, while "en-GB" falls
// through to "English (United Kingdom)".
std::string GetLocaleNameInNativeLanguage(std::string_view locale) {
    const auto name = Find(ShortNames, locale);
    return name ? std::string(*name) : GetOneSkyLocaleNameInNativeLanguage(locale);
}

// The table goes first, then Qt. "fr-CA" has no row: Qt calls the language "français", the capital
// makes it "Français", and the region taken from the code makes it "Français (Canada)".
std::string GetOneSkyLocaleNameInNativeLanguage(std::string_view locale) {
    if (const auto name = Find(NativeNames, locale)) return std::string(*name);
    const QString code = QString::fromUtf8(locale);
    const QLocale known(code);
    // A region's own name for its language would tell the region twice: "français canadien".
    QString name = QLocale(known.language(), known.script()).nativeLanguageName();
    // Qt's names for these two can carry a region even when none is asked for, as in "American
    // English".
    if (known.language() == QLocale::English) name = "English";
    if (known.language() == QLocale::Spanish) name = "Español";
    // Qt answers a code it doesn't know with the C locale. The check for an empty name must also
    // come before name[0] is touched.
    if (known.language() == QLocale::C || name.isEmpty()) return std::string(locale);
    name[0] = name[0].toTitleCase();
    // Qt fills in a likely territory when the code has none, so the code itself must end in it:
    // "uk" has no hyphen, and the end of "zh-Hant" is a script. Neither gets brackets.
    if (code.contains('-') && QLocale::codeToTerritory(code.section('-', -1)) == known.territory())
        name += " (" + known.nativeTerritoryName() + ")";
    return name.toStdString();
}

std::set<char32_t> GetDefaultChars() {
    std::set<char32_t> all;
    for (const auto& [first, last] : DefaultRanges)
        for (char32_t each = first; each <= last; ++each) all.insert(each);
    return all;
}

std::string GetCurrencyCharacterString() {
    // Starts with the default characters, so that only what they lack is reported. insert() also
    // tells whether a character is new, which keeps each one from appearing twice: "Ar" adds
    // nothing, "฿" is added once.
    std::set<char32_t> known = GetDefaultChars();
    std::u32string further;
    for (const std::u32string_view symbol : CurrencySymbols)
        for (const char32_t each : symbol)
            if (known.insert(each).second) further += each;
    // Goes through QString to turn UTF-32 into UTF-8.
    return QString::fromStdU32String(further).toStdString();
}

std::string MapOneSkyLocaleToEngineLocale(std::string_view locale) { return Map(EngineCodes, locale); }

std::string MapOneSkyLocaleToIOSAppStoreLocale(std::string_view locale) { return Map(IOSCodes, locale); }

std::string MapOneSkyLocaleToGooglePlayStoreLocale(std::string_view locale) {
    return Map(GooglePlayCodes, locale);
}

std::string MapIOSAppStoreLocaleToOneSkyLocale(std::string_view code) { return MapBack(IOSCodes, code); }

std::string MapGooglePlayStoreLocaleToOneSkyLocale(std::string_view code) {
    return MapBack(GooglePlayCodes, code);
}

// The platform must match exactly; for any other the code comes back unchanged.
std::string MapStoreLocaleToOneSkyLocale(std::string_view code, std::string_view platform) {
    if (platform == "ios") return MapIOSAppStoreLocaleToOneSkyLocale(code);
    return platform == "android" ? MapGooglePlayStoreLocaleToOneSkyLocale(code) : std::string(code);
}

// Goes by way of the translations' code: "iw-IL" becomes "he", which has no row in IOSCodes and so
// stays "he".
std::string MapGooglePlayStoreLocaleToIOSAppStoreLocale(std::string_view code) {
    return MapOneSkyLocaleToIOSAppStoreLocale(MapGooglePlayStoreLocaleToOneSkyLocale(code));
}

// The way back can lose the region: "en-GB" becomes "en-US", which GooglePlayCodes leaves alone.
std::string MapIOSAppStoreLocaleToGooglePlayStoreLocale(std::string_view code) {
    return MapOneSkyLocaleToGooglePlayStoreLocale(MapIOSAppStoreLocaleToOneSkyLocale(code));
}

std::vector<std::string> GetIOSAppStoreSupportedLocales() {
    return {std::begin(IOSListings), std::end(IOSListings)};
}

std::vector<std::string> GetGooglePlayStoreActiveMetadataLocales() {
    return {std::begin(GooglePlayListings), std::end(GooglePlayListings)};
}

}
