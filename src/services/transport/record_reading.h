#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"

// What the readers of the services' records share. A reader takes any JSON value, and answers nothing for a
// record that can't be used.
namespace Zedoza::Services {

// return Refuse(log, "Team was missing roster!");
std::nullopt_t Refuse(const Logger& log, const auto&... objection) {
    log.Error(objection...);
    return std::nullopt;
}

// The member if it is of that kind, else an empty one: either can be walked.
inline const Json& ListAt(const Json& object, std::string_view key) {
    static const Json empty = Json::array();
    const Json* list = DictionaryExtensions::SafeGetList(object, key);
    return list ? *list : empty;
}
inline const Json& ObjectAt(const Json& object, std::string_view key) {
    static const Json empty = Json::object();
    const Json* member = DictionaryExtensions::SafeGetDict(object, key);
    return member ? *member : empty;
}

// The objects of a list that Record::Parse accepts, in their order.
template <class Record>
[[nodiscard]] std::vector<Record> ParseEach(const Json& object, std::string_view key) {
    std::vector<Record> records;
    for (const Json& item : ListAt(object, key)) {
        if (!item.is_object()) continue;
        if (auto record = Record::Parse(item)) records.push_back(std::move(*record));
    }
    return records;
}

inline Json OrNull(const auto& optional) { return optional ? Json(*optional) : Json(); }
inline Json OrNull(const std::string& text) { return text.empty() ? Json() : Json(text); }

[[nodiscard]] inline Json WriteEach(const auto& records) {
    Json list = Json::array();
    for (const auto& record : records) list.push_back(record.ToJsonDictionary());
    return list;
}

// The service writes a NAMED_ENUM as a member's name or as a number, which need not be a member's.
template <class Enum>
[[nodiscard]] std::optional<Enum> ParseEnum(std::string_view text) {
    for (int value = 0; value < CountOf(Enum()); ++value)
        if (NameOf(Enum{value}) == text) return Enum{value};
    if (const auto number = ParseInteger<int>(text)) return Enum{*number};
    return {};
}
template <class Enum>
std::string EnumText(Enum value) {
    const int number = static_cast<int>(value);
    return number >= 0 && number < CountOf(value) ? NameOf(value) : std::to_string(number);
}

// The service tells equal names apart by a suffix: "Dragons#4411" reads "Dragons".
inline std::string WithoutSuffix(const std::string& name) { return name.substr(0, name.rfind('#')); }

}
