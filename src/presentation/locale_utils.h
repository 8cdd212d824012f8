#pragma once

#include <chrono>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Locale codes as the translations use them: "fr", "pt-BR", "es-419".
namespace Zedoza::Game::LocaleUtils {

// How long a start waits for a language's texts, and then for its font. It goes on with what is there; the
// next one finds what has come since.
inline constexpr std::chrono::seconds HostPatience{12};

// The code for a device's language and region; `languageId` ("sv_SE") decides for languages without a rule.
std::string MapPreciseLocaleToOneSkyLocale(std::string_view language, std::string_view region,
                                           std::string languageId);

// How the content manifest and the content host name a locale's texts.
std::string GetManifestKey(std::string_view locale);
std::string GetManifestFileName(std::string_view locale, std::string_view version, std::string_view platform);

std::string GetLocaleNameInNativeLanguage(std::string_view locale);  // "Español", as the player is shown it
std::string GetOneSkyLocaleNameInNativeLanguage(std::string_view locale);  // "Español (Latinoamérica)"

std::set<char32_t> GetDefaultChars();      // what every font for texts must have
std::string GetCurrencyCharacterString();  // and what prices need beyond them

// The codes of others. Here, as with the names, a code that no table has stays as it is.
std::string MapOneSkyLocaleToEngineLocale(std::string_view locale);
std::string MapOneSkyLocaleToIOSAppStoreLocale(std::string_view locale);
// Waits for tools that fill the stores' pages, like all that concerns their listings.
inline std::string MapOneSkyLocaleToJSXLocale(std::string_view locale) {
    return MapOneSkyLocaleToIOSAppStoreLocale(locale);
}
std::string MapOneSkyLocaleToGooglePlayStoreLocale(std::string_view locale);
std::string MapIOSAppStoreLocaleToOneSkyLocale(std::string_view code);
std::string MapGooglePlayStoreLocaleToOneSkyLocale(std::string_view code);
std::string MapStoreLocaleToOneSkyLocale(std::string_view code,
                                         std::string_view platform);  // "ios", "android"
std::string MapGooglePlayStoreLocaleToIOSAppStoreLocale(std::string_view code);
std::string MapIOSAppStoreLocaleToGooglePlayStoreLocale(std::string_view code);

// The languages of the stores' listings.
std::vector<std::string> GetIOSAppStoreSupportedLocales();
// Waits for tools that fill the stores' pages.
inline std::vector<std::string> GetIOSAppStoreActiveMetadataLocales() {
    return GetIOSAppStoreSupportedLocales();
}
std::vector<std::string> GetGooglePlayStoreActiveMetadataLocales();

}
