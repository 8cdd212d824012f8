#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/texts/localization.h"

namespace Zedoza::Game {

// The content host provides a data file of texts for each locale; without it, the built-in English ones
// serve.
class LocalizationManager final : public ILocalizationManager {
public:
    // Whether the player may choose the locale now.
    using IsOffered = std::function<bool(const std::string& locale)>;

    // The locales there are texts for, by assets/Localization/localization_settings.json.
    static std::vector<std::string> ReadConfiguredLocales();

    explicit LocalizationManager(
        std::vector<std::string> configuredLocales = {},
        IsOffered isOffered = [](const std::string&) { return true; });
    ~LocalizationManager() override;

    QCoro::Task<bool> EarlyInit(std::filesystem::path persistentDataPath) override;
    QCoro::Task<bool> Init() override;

    std::string Localize(schema::LocalizationSheet sheet, std::string_view key,
                         const Substitutions& substitutions, const LocalizationFallback& fallback) override;
    // By supported locale.
    // Waits for messages to players of several languages.
    std::map<std::string, std::string> LocalizeForAllLanguages(schema::LocalizationSheet sheet,
                                                               std::string_view key,
                                                               const Substitutions& substitutions = {},
                                                               const LocalizationFallback& fallback = {});
    bool HasKey(schema::LocalizationSheet sheet, std::string_view key) override;

    bool IsFullyLoaded() const override { return isFullyLoaded_; }
    std::vector<std::string> GetSupportedLocales() override;
    const schema::LocalizationSet* GetActiveLocSet() const override;

private:
    std::string LocalizeInLocale(std::string locale, schema::LocalizationSheet sheet, std::string_view key,
                                 const Substitutions& substitutions,
                                 const LocalizationFallback& fallback) const;
    QCoro::Task<bool> LoadDataFile(std::string locale);
    QCoro::Task<bool> UpdateDataFile(std::string locale, bool force);
    void SetLocalePreferenceIfNotSet();
    std::filesystem::path DataFile(std::string_view locale) const;
    const schema::LocalizationSet* FindSet(const std::string& locale) const;

    std::vector<std::string> configuredLocales_;
    IsOffered isOffered_;
    std::filesystem::path folder_;
    std::unique_ptr<const schema::LocalizationSet> loadedSet_;
    std::unique_ptr<const schema::LocalizationSet> bakedSet_;  // English
    mutable std::set<std::string> localesWithoutTexts_;
    bool isFullyLoaded_ = false;
    bool isLoadedSetCurrent_ = false;  // else it is left from an earlier start
};

}
