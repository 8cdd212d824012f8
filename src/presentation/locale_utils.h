#pragma once

#include <string>
#include <string_view>

// Locale codes as the translations use them: "fr", "pt-BR", "es-419".
namespace Zedoza::Game::LocaleUtils {

// The code for a device's language and region; `languageId` ("sv_SE") decides for languages without a rule.
std::string MapPreciseLocaleToOneSkyLocale(std::string_view language, std::string_view region,
                                           std::string languageId);

// How the content manifest and the content host name a locale's texts.
std::string GetManifestKey(std::string_view locale);
std::string GetManifestFileName(std::string_view locale, std::string_view version, std::string_view platform);

}
