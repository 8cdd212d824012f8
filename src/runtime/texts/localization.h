#pragma once

#include <QCoroTask>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/texts/loc.h"

namespace schema {
class LocalizationSet;
}

namespace Zedoza::Game {

// What a lookup answers when the current locale has no such text; without either, "Sheet:key".
struct LocalizationFallback {
    std::optional<std::string> text;
    std::optional<std::string> locale;
};

// The texts of the game in the player's language. Most callers want Loc.
class ILocalizationManager {
public:
    virtual ~ILocalizationManager() = default;

    // Texts for the start-up itself: those stored by an earlier start, else the built-in English ones.
    virtual QCoro::Task<bool> EarlyInit(std::filesystem::path persistentDataPath) = 0;
    // Settles the locale and brings its texts up to date; once player, manifest and configuration are known.
    virtual QCoro::Task<bool> Init() = 0;

    virtual std::string Localize(schema::LocalizationSheet sheet, std::string_view key,
                                 const Substitutions& substitutions = {},
                                 const LocalizationFallback& fallback = {}) = 0;
    // Whether the current locale's own texts have the key.
    virtual bool HasKey(schema::LocalizationSheet sheet, std::string_view key) = 0;

    virtual bool IsFullyLoaded() const = 0;
    virtual std::vector<std::string> GetSupportedLocales() = 0;  // those the player may choose
    virtual const schema::LocalizationSet* GetActiveLocSet() const = 0;
};

}
