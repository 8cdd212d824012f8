#pragma once

#include <map>
#include <string>
#include <string_view>

namespace schema {
class EntityTemplate;
class LocalizationBlob;
class LocalizationKey;
enum LocalizationSheet : int;
}

namespace Zedoza::Game {

using Substitutions = std::map<std::string, std::string>;  // by placeholder, without its braces

// Every text that a player reads: Loc::alize("wave_id", {{"wave", "12"}}) for the sheet General, else
// Loc::alize(schema::System, "panic_restart"). Layouts have it as Loc.alize("wave_id", {wave: 12}).
struct Loc {
    static std::string alize(std::string_view key, const Substitutions& substitutions = {});
    static std::string alize(schema::LocalizationSheet sheet, std::string_view key,
                             const Substitutions& substitutions = {});
    static std::string alize(const schema::LocalizationKey& key);
    static std::string alize(const schema::LocalizationBlob& blob);

    // A template's display name, the plural one unless the quantity is 1.
    static std::string GetFriendlyName(const schema::EntityTemplate& et, int quantity = 1);
    // Waits for screens that describe any template.
    static std::string GetDesc(const schema::EntityTemplate& et);
    // "1,500 Hammers"; a single one is only named unless its quantity is forced.
    static std::string Resource(const schema::EntityTemplate& et, int quantity, bool forceQuantity = false);

    static bool HasKey(schema::LocalizationSheet sheet, std::string_view key);

    // Shows every text as asterisks, to find those that don't come from here. Never in a release build.
    static inline bool DEBUG_LOC = false;
};

}
