#pragma once

#include <google/protobuf/generated_enum_reflection.h>
#include <optional>
#include <string>
#include <string_view>

namespace Zedoza::Game {

// Indices, backend texts and log lines spell an enumerator with single capitals: "ResourceWithIv" for
// ResourceWithIV. A number without an enumerator is written as its digits.
std::string MemberName(const google::protobuf::EnumDescriptor& members, int value);
// Takes the spelling of the schema, too.
[[nodiscard]] std::optional<int> ParseMember(const google::protobuf::EnumDescriptor& members,
                                             std::string_view text);

template <class Enum>
std::string MemberName(Enum value) {
    return MemberName(*google::protobuf::GetEnumDescriptor<Enum>(), value);
}

template <class Enum>
[[nodiscard]] std::optional<Enum> ParseMember(std::string_view text) {
    const auto value = ParseMember(*google::protobuf::GetEnumDescriptor<Enum>(), text);
    return value ? std::optional(static_cast<Enum>(*value)) : std::nullopt;
}

}
