/*
 * Reads typed members from parsed JSON, so that a missing key or a value of the wrong kind leads
 * to a fallback and not to an exception. Find looks up the key, and As checks a value's kind
 * before it converts. The scalar readers end in the caller's default, while the list readers apply
 * As to each item and leave out those that don't fit.
 */
#include "runtime/configuration/dictionary_extensions.h"

#include <nlohmann/json.hpp>

#include "runtime/logging/logger.h"

namespace Zedoza::DictionaryExtensions {

static const Logger log("Zedoza.Common.DictionaryExtensions");

namespace {

// The pointer leads into the object itself, so it holds only while that member stays. A value that
// isn't an object has no members to find and gives null too.
const Json* Find(const Json& object, std::string_view key) {
    const auto found = object.find(key);
    return found == object.end() ? nullptr : &*found;
}

// Converts only a value stored as the wanted kind: 5.0 gives a double, but 5 is stored as an
// integer and gives none. Whatever isn't text, bool or double is read as an integer.
template <class Item>
std::optional<Item> As(const Json& value) {
    bool isOfKind;
    if constexpr (std::same_as<Item, std::string>) isOfKind = value.is_string();
    else if constexpr (std::same_as<Item, bool>) isOfKind = value.is_boolean();
    else if constexpr (std::same_as<Item, double>) isOfKind = value.is_number_float();
    else isOfKind = value.is_number_integer();
    if (!isOfKind) return {};
    return value.get<Item>();
}

template <class Item>
std::optional<Item> Read(const Json& object, std::string_view key) {
    const Json* value = Find(object, key);
    return value ? As<Item>(*value) : std::nullopt;
}

template <class Integer>
std::vector<Integer> ReadIntegers(const Json& object, std::string_view key,
                                  std::vector<Integer> defaultValue) {
    const Json* list = Find(object, key);
    // The default replaces only a missing member or one that isn't a list; a list without integers
    // gives an empty result.
    if (!list || !list->is_array()) return defaultValue;
    std::vector<Integer> integers;
    for (const Json& item : *list) {
        if (const auto integer = As<std::int64_t>(item)) integers.push_back(static_cast<Integer>(*integer));
    }
    return integers;
}

}

std::string SafeGetString(const Json& object, std::string_view key, std::string_view defaultValue) {
    return Read<std::string>(object, key).value_or(std::string(defaultValue));
}

std::int32_t SafeGetInt(const Json& object, std::string_view key, std::int32_t defaultValue) {
    // Goes through 64 bits, so 4294967298 gives 2 and not the default.
    return static_cast<std::int32_t>(SafeGetLong(object, key, defaultValue));
}

std::int64_t SafeGetLong(const Json& object, std::string_view key, std::int64_t defaultValue) {
    return Read<std::int64_t>(object, key).value_or(defaultValue);
}

float SafeGetFloat(const Json& object, std::string_view key, float defaultValue) {
    const Json* value = Find(object, key);
    // As would refuse an integer here, so the kind is tested directly.
    return value && value->is_number() ? value->get<float>() : defaultValue;
}

bool SafeGetBool(const Json& object, std::string_view key, bool defaultValue) {
    return Read<bool>(object, key).value_or(defaultValue);
}

DateTime SafeGetDateTime(const Json& object, std::string_view key, DateTime defaultValue) {
    // An integer is taken as Unix seconds before any text is tried.
    if (const auto seconds = Read<std::int64_t>(object, key)) return DateTime::FromUnixSeconds(*seconds);
    return ParseDateTime(SafeGetString(object, key)).value_or(defaultValue);
}

// The result points into the object or is the caller's own default; the receiver owns neither.
const Json* SafeGetDict(const Json& object, std::string_view key, const Json* defaultValue) {
    const Json* value = Find(object, key);
    if (!value) return defaultValue;
    return value->is_object() ? value : nullptr;
}

const Json* SafeGetList(const Json& object, std::string_view key, const Json* defaultValue) {
    const Json* value = Find(object, key);
    if (!value) return defaultValue;
    return value->is_array() ? value : nullptr;
}

std::vector<std::int32_t> SafeGetIntList(const Json& object, std::string_view key,
                                         std::vector<std::int32_t> defaultValue) {
    return ReadIntegers(object, key, std::move(defaultValue));
}

std::vector<std::int64_t> SafeGetPidList(const Json& object, std::string_view key,
                                         std::vector<std::int64_t> defaultValue) {
    return ReadIntegers(object, key, std::move(defaultValue));
}

template <class Item>
std::optional<std::vector<Item>> SafeGetList(const Json& object, std::string_view key,
                                             std::optional<std::vector<Item>> defaultValue, bool mustParse) {
    const Json* list = Find(object, key);
    if (!list || !list->is_array()) {
        // Without a default, a missing list that must parse comes out empty, whereas a wrong item
        // below gives none, so a caller can tell the two apart.
        if (!defaultValue && mustParse) return std::vector<Item>{};
        return defaultValue;
    }
    std::vector<Item> items;
    for (const Json& value : *list) {
        // Skipped before the kind is checked, so a null is not logged and doesn't fail a list that
        // must parse.
        if (value.is_null()) continue;
        if (auto item = As<Item>(value)) {
            items.push_back(std::move(*item));
            continue;
        }
        log.Error("Caught exception parsing list of type ", Json(Item{}).type_name(), " It holds a ",
                  value.type_name());
        // Makes an empty optional, not an empty list; the items read so far are dropped.
        if (mustParse) return {};
    }
    return items;
}

// The template's body is in this source file, so the kinds that other files use must be
// instantiated here; another kind would not link.
template std::optional<std::vector<std::string>> SafeGetList(const Json&, std::string_view,
                                                             std::optional<std::vector<std::string>>, bool);
template std::optional<std::vector<std::int64_t>> SafeGetList(const Json&, std::string_view,
                                                              std::optional<std::vector<std::int64_t>>, bool);
template std::optional<std::vector<double>> SafeGetList(const Json&, std::string_view,
                                                        std::optional<std::vector<double>>, bool);
template std::optional<std::vector<bool>> SafeGetList(const Json&, std::string_view,
                                                      std::optional<std::vector<bool>>, bool);

}
