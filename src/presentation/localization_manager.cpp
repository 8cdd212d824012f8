/*
 * Finds the text for a sheet and key in the player's language and fills in its placeholders. Two
 * sets of texts are held: the baked English ones, read on construction, and one loaded from a data
 * file. EarlyInit sets the folder and reads the file left by an earlier start; Init then settles
 * the locale, brings the file up to date and replaces the loaded set. Lookups work at any point in
 * between, going from the wanted locale to the fallback locales, then to the caller's own text,
 * and at last to the sheet and key themselves.
 */
#include "presentation/localization_manager.h"

#include <QString>
#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "common/files/json.h"
#include "common/texts/qt_text.h"
#include "common/texts/string_utils.h"
#include "content/archive/manifest_manager.h"
#include "presentation/locale_utils.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "runtime/texts/baked_texts.h"
#include "runtime/texts/loc.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.LocalizationManager");

const std::string English(PlayerPreferencesManager::DefaultLocale);

// Lookups may come before the preferences are registered; they get English.
std::string CurrentLocale() {
    const auto preferences = ServiceLocator::Preferences;
    return preferences ? preferences->Locale() : English;
}

std::string DeviceLocale() {
    const QString id = ToQt(Device::Current().locale);  // "fr_CA"
    return LocaleUtils::MapPreciseLocaleToOneSkyLocale(id.section('_', 0, 0).toStdString(),
                                                       id.section('_', 1, 1).toStdString(), id.toStdString());
}

// Refuses a file that can't be parsed, has no sheets or is for another locale. As it throws before
// anything is assigned, a set loaded earlier survives a bad file.
std::unique_ptr<schema::LocalizationSet> ReadDataFile(const std::filesystem::path& file,
                                                      std::string_view locale) {
    if (!std::filesystem::exists(file)) throw FileError(file.string() + "did not exist");
    auto texts = std::make_unique<schema::LocalizationSet>();
    if (!texts->ParseFromString(GameFile::ReadAllText(file)) || texts->locale() != locale ||
        texts->sheets().empty())
        throw FileError(file.string() + " is damaged");
    return texts;
}

// Null if either the sheet or the key is missing. The pointer leads into the set and is good only
// until that set is replaced.
const std::string* FindPhrase(const schema::LocalizationSet& texts, schema::LocalizationSheet sheet,
                              std::string_view key) {
    const auto found = texts.sheets().find(std::string(SheetName(sheet)));
    if (found == texts.sheets().end()) return nullptr;
    const auto phrase = found->second.phrases().find(FormatKey(key));
    return phrase == found->second.phrases().end() ? nullptr : &phrase->second;
}

// In one pass: placeholders within a value stay as they are. Another player may have written it.
std::string Fill(std::string_view phrase, const Substitutions& substitutions) {
    std::string text;
    // With wave as 12, "Wave {wave} {hm}" becomes "Wave 12 {hm}". Each round moves text up to the
    // next brace from the phrase to the result.
    for (std::size_t brace; (brace = phrase.find('{')) != phrase.npos;) {
        text += phrase.substr(0, brace);
        phrase.remove_prefix(brace + 1);
        const std::size_t end = phrase.find('}');
        const auto value = substitutions.find(std::string(phrase.substr(0, end)));
        // Only the brace is copied, and the search goes on right behind it, so a placeholder
        // further on is still found: "{a {wave}" gives "{a 12". An unclosed brace stays as it is.
        if (end == phrase.npos || value == substitutions.end()) {
            text += '{';
            continue;
        }
        text += value->second;
        phrase.remove_prefix(end + 1);
    }
    text += phrase;
    return StringUtils::ApplyWildCards(text, GameConstants::AppDisplayName);
}

}

std::vector<std::string> LocalizationManager::ReadConfiguredLocales() {
    const auto text = ReadTextResource("Localization/localization_settings", ".json");
    const Json settings = text ? TryParseJson(*text) : Json();
    // A missing resource leaves a null value, which ends here too. With the empty list,
    // GetSupportedLocales still has English to offer.
    if (!settings.is_object()) {
        log.Error("Top level localization settings was not a dictionary");
        return {};
    }
    std::vector<std::string> locales;
    if (const auto supported = settings.find("SupportedLocs");
        supported != settings.end() && supported->is_array())
        for (const Json& locale : *supported)
            if (locale.is_string()) locales.push_back(locale);
    return locales;
}

LocalizationManager::LocalizationManager(std::vector<std::string> configuredLocales, IsOffered isOffered)
    : configuredLocales_(std::move(configuredLocales)),
      isOffered_(std::move(isOffered)),
      bakedSet_(ReadAllBakedTexts()) {}

LocalizationManager::~LocalizationManager() = default;

QCoro::Task<bool> LocalizationManager::EarlyInit(std::filesystem::path persistentDataPath) {
    // DataFile builds on this folder, so it must be set before any file is read or fetched.
    folder_ = std::move(persistentDataPath);
    log.Info("Early Initializing localization!");
    try {
        // Needs no network. isLoadedSetCurrent_ stays false, which lets lookups turn to the baked
        // texts for keys this older file lacks.
        loadedSet_ = ReadDataFile(DataFile(CurrentLocale()), CurrentLocale());
    } catch (const FileError&) {  // as on every first start
    }
    co_return true;
}

QCoro::Task<bool> LocalizationManager::Init() {
    log.Info("Initializing localization!");
    isFullyLoaded_ = false;  // the player may have chosen another language
    // Must come before CurrentLocale is read below, or the first start would fetch the texts of
    // the default instead of the device's language.
    SetLocalePreferenceIfNotSet();
    if (!co_await LoadDataFile(CurrentLocale()))
        log.Error(
            "Failed to load loc data file, loading baked loc as a fallback, seems likely the game won't be "
            "translated properly in this case");
    // Set after a failure as well: no more texts are coming, so from here on a locale without any
    // is worth an error.
    isFullyLoaded_ = true;
    co_return true;
}

// Takes the locale by value, since a reference might not outlive the waits of a coroutine.
QCoro::Task<bool> LocalizationManager::LoadDataFile(std::string locale) {
    // The version stored beside a damaged file is the right one, so only force fetches it again.
    for (const bool force : {false, true}) {
        // Without a successful update within HostPatience there is nothing new to read, and a
        // forced try is skipped. The patience counts for each round, so two rounds can take twice
        // as long.
        if (!co_await AnswerWithin(LocaleUtils::HostPatience, UpdateDataFile(locale, force), false)) break;
        try {
            loadedSet_ = ReadDataFile(DataFile(locale), locale);
            isLoadedSetCurrent_ = true;
            co_return true;
        } catch (const FileError& error) {
            log.Error("Failed to read the loc data file: ", error.what());
        }
    }
    co_return false;
}

QCoro::Task<bool> LocalizationManager::UpdateDataFile(std::string locale, bool force) {
    // Builds the address once the version is known; the locale is captured by copy.
    const auto address = [locale](const ApplicationVersion& version) {
        const Environment& environment = *Environment::Current;
        return StringUtils::UriCombine(
            {environment.AssetPath(), "Localization", "CompiledLocalization",
             LocaleUtils::GetManifestFileName(locale, version.ToVersionString(), Environment::Platform())});
    };
    // Version and data are stored per locale, "LocDataVersion-fr.txt" beside "LocData-fr.bin", so
    // switching languages doesn't overwrite the other's files.
    const auto file = co_await ManifestManager::LoadFileDefinedInManifest(
        StringUtils::UriCombine({"CompiledLocalization", LocaleUtils::GetManifestKey(locale)}),
        folder_ / Text("LocDataVersion-", locale, ".txt"), DataFile(locale), address, force);
    co_return file.succeeded;
}

std::string LocalizationManager::Localize(schema::LocalizationSheet sheet, std::string_view key,
                                          const Substitutions& substitutions,
                                          const LocalizationFallback& fallback) {
    return LocalizeInLocale(CurrentLocale(), sheet, key, substitutions, fallback);
}

std::map<std::string, std::string> LocalizationManager::LocalizeForAllLanguages(
    schema::LocalizationSheet sheet, std::string_view key, const Substitutions& substitutions,
    const LocalizationFallback& fallback) {
    std::map<std::string, std::string> texts;
    // At most the loaded and the baked set are in memory. With French loaded, the entry for "de"
    // therefore holds the fallback locale's text, English by default.
    for (const std::string& locale : GetSupportedLocales())
        texts[locale] = LocalizeInLocale(locale, sheet, key, substitutions, fallback);
    return texts;
}

std::string LocalizationManager::LocalizeInLocale(std::string locale, schema::LocalizationSheet sheet,
                                                  std::string_view key, const Substitutions& substitutions,
                                                  const LocalizationFallback& fallback) const {
    const std::string name = Text(SheetName(sheet), ":", key);
    const schema::LocalizationSet* texts = FindSet(locale);

    // Texts are better read in English than not at all. That is said once, and not while they may still come.
    for (const std::string& other : {fallback.locale.value_or(English), English}) {
        // Once a set is found, the remaining locales are passed over. For "sv-SE" with a fallback
        // of "fr", neither loaded, both steps are taken and English is used.
        if (texts || other == locale) continue;
        // The order of the conditions matters: a locale noted before loading has ended would never
        // be reported afterwards.
        if (isFullyLoaded_ && localesWithoutTexts_.insert(locale).second)
            log.Error("Failed to localize ", name, " in locale: ", locale,
                      ", trying fallback locale: ", other);
        locale = other;
        texts = FindSet(locale);
    }

    const std::string* phrase = texts ? FindPhrase(*texts, sheet, key) : nullptr;
    // An updated program knows keys that the texts of its last start lack.
    if (!phrase && !isLoadedSetCurrent_) phrase = FindPhrase(*bakedSet_, sheet, key);
    if (phrase) {
        const std::string text = Fill(*phrase, substitutions);
        const bool isMasked = Loc::DEBUG_LOC && !GameConstants::IsReleaseBuild;
        // Counts in UTF-16 units rather than bytes, so the mask is about as long as the text:
        // "Été" has five bytes but gets three stars.
        return isMasked ? std::string(ToQt(text).size(), '*') : text;
    }
    if (fallback.text) {
        log.Error("Failed to localize ", name, " in locale: ", locale,
                  ", using hardcoded string fallback: ", *fallback.text);
        return *fallback.text;
    }
    log.Error("Failed to localize ", name, " in locale: ", locale, ", returning sheet:key");
    // Not an empty text, so that a missing key can be seen and named wherever it is shown.
    return name;
}

bool LocalizationManager::HasKey(schema::LocalizationSheet sheet, std::string_view key) {
    const schema::LocalizationSet* texts = FindSet(CurrentLocale());
    if (!texts) texts = FindSet(English);  // as in a lookup
    return texts && FindPhrase(*texts, sheet, key);
}

std::vector<std::string> LocalizationManager::GetSupportedLocales() {
    std::vector<std::string> locales = configuredLocales_;
    // English goes first if the settings lack it, and otherwise keeps its place. The filter below
    // applies to it too, so the result can be empty.
    if (std::ranges::find(locales, English) == locales.end()) locales.insert(locales.begin(), English);
    std::erase_if(locales, [this](const std::string& locale) { return !isOffered_(locale); });
    return locales;
}

// Prefers the loaded set whatever its locale. The caller only borrows the pointer: the next
// successful load frees that set. Null if there is no set for the current locale.
const schema::LocalizationSet* LocalizationManager::GetActiveLocSet() const {
    return loadedSet_ ? loadedSet_.get() : FindSet(CurrentLocale());
}

void LocalizationManager::SetLocalePreferenceIfNotSet() {
    const auto preferences = ServiceLocator::Preferences;
    const std::vector<std::string> locales = GetSupportedLocales();
    const auto isSupported = [&](const std::string& locale) {
        return std::ranges::find(locales, locale) != locales.end();
    };
    // A locale that is no longer offered is given up first, so that the device's language gets its
    // chance below.
    if (preferences->HasLocaleSet() && !isSupported(preferences->Locale())) preferences->SetLocale("");
    if (preferences->HasLocaleSet()) return;
    // If the device's language isn't supported either, nothing is stored, and the next Init tries
    // again.
    if (const std::string device = DeviceLocale(); isSupported(device)) preferences->SetLocale(device);
}

std::filesystem::path LocalizationManager::DataFile(std::string_view locale) const {
    return folder_ / Text("LocData-", locale, ".bin");
}

// The loaded set goes first, so fetched English texts take precedence over the baked ones.
const schema::LocalizationSet* LocalizationManager::FindSet(const std::string& locale) const {
    if (loadedSet_ && loadedSet_->locale() == locale) return loadedSet_.get();
    return bakedSet_->locale() == locale ? bakedSet_.get() : nullptr;
}

}
