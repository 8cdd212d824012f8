#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/files/json.h"
#include "common/texts/date_text.h"
#include "common/texts/parse.h"

namespace Zedoza::DictionaryExtensions {

// Reads a member of a JSON object. One that is missing, null or of another kind gives the default.
std::string SafeGetString(const Json& object, std::string_view key, std::string_view defaultValue = {});
// Keeps the low 32 bits of a larger number.
std::int32_t SafeGetInt(const Json& object, std::string_view key, std::int32_t defaultValue = 0);
std::int64_t SafeGetLong(const Json& object, std::string_view key, std::int64_t defaultValue = 0);
float SafeGetFloat(const Json& object, std::string_view key, float defaultValue = 0);  // takes integers too
bool SafeGetBool(const Json& object, std::string_view key, bool defaultValue = false);
// Takes a date's text or Unix seconds.
DateTime SafeGetDateTime(const Json& object, std::string_view key, DateTime defaultValue = {});

// The integers of a list; other items are left out.
std::vector<std::int32_t> SafeGetIntList(const Json& object, std::string_view key,
                                         std::vector<std::int32_t> defaultValue = {});
std::vector<std::int64_t> SafeGetPidList(const Json& object, std::string_view key,
                                         std::vector<std::int64_t> defaultValue = {});

// Only a missing member gives the default; null and other kinds give none.
const Json* SafeGetDict(const Json& object, std::string_view key, const Json* defaultValue = nullptr);
const Json* SafeGetList(const Json& object, std::string_view key, const Json* defaultValue = nullptr);

// The items of a list of std::string, std::int64_t, double or bool, null ones aside. An item of another kind
// is logged and left out; where the whole list must parse, it gives none.
template <class Item>
std::optional<std::vector<Item>> SafeGetList(const Json& object, std::string_view key,
                                             std::optional<std::vector<Item>> defaultValue, bool mustParse);

// The same for a map from text to text; a text that doesn't read as the wanted kind gives the default.
template <class Map>
concept TextMap = std::same_as<typename Map::mapped_type, std::string>;

std::string SafeGetString(const TextMap auto& texts, const std::string& key,
                          std::string_view defaultValue = {}) {
    const auto found = texts.find(key);
    return found == texts.end() ? std::string(defaultValue) : found->second;
}
std::int32_t SafeGetInt(const TextMap auto& texts, const std::string& key, std::int32_t defaultValue = 0) {
    return ParseInteger<std::int32_t>(SafeGetString(texts, key)).value_or(defaultValue);
}
std::int64_t SafeGetLong(const TextMap auto& texts, const std::string& key, std::int64_t defaultValue = 0) {
    return ParseInteger<std::int64_t>(SafeGetString(texts, key)).value_or(defaultValue);
}
bool SafeGetBool(const TextMap auto& texts, const std::string& key, bool defaultValue = false) {
    return ParseBool(SafeGetString(texts, key)).value_or(defaultValue);
}
DateTime SafeGetDateTime(const TextMap auto& texts, const std::string& key, DateTime defaultValue = {}) {
    return ParseDateTime(SafeGetString(texts, key)).value_or(defaultValue);
}

// For any kind of map. The other's entries win.
// Waits for settings in layers.
void MergeIn(auto& map, const auto& other) {
    for (const auto& [key, value] : other) map[key] = value;
}
// Waits for counts by name.
void AddOrIncrement(auto& map, const auto& key, std::integral auto amount) { map[key] += amount; }

}
