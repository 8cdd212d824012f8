/*
 * Converts between enumerators and their texts by asking protobuf's descriptors, so that no enum
 * needs a table of its own.
 */
#include "content/member_name.h"

#include <google/protobuf/descriptor.h>

#include "common/texts/parse.h"

namespace Zedoza::Game {

namespace {

bool IsUpper(char letter) { return letter >= 'A' && letter <= 'Z'; }

// Lowers a capital that follows another one. It tests schemaName, not the changing copy: "ABC"
// becomes "Abc", while testing the copy would give "AbC".
std::string WithSingleCapitals(const std::string& schemaName) {
    std::string name = schemaName;
    for (std::size_t i = 1; i < name.size(); ++i)
        if (IsUpper(schemaName[i]) && IsUpper(schemaName[i - 1])) name[i] += 'a' - 'A';
    return name;
}

}

std::string MemberName(const google::protobuf::EnumDescriptor& members, int value) {
    const auto* member = members.FindValueByNumber(value);
    return member ? WithSingleCapitals(member->name()) : std::to_string(value);
}

std::optional<int> ParseMember(const google::protobuf::EnumDescriptor& members, std::string_view text) {
    const std::string_view name = Trim(text);
    for (int i = 0; i < members.value_count(); ++i) {
        const auto* member = members.value(i);
        if (member->name() == name || WithSingleCapitals(member->name()) == name) return member->number();
    }
    // Text that matches no enumerator is read as a number, without a check that the enum has it.
    return ParseInteger<int>(name);
}

}
