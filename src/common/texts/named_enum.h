#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Zedoza {

// The members of an enum as its declaration lists them.
class EnumNames {
public:
    explicit EnumNames(std::string_view members);
    const std::string& operator[](std::size_t value) const { return names_.at(value); }

private:
    std::vector<std::string> names_;
};

constexpr int CountMembers(std::string_view members) {
    int commas = 0;
    for (const char character : members) commas += character == ',';
    return commas + 1;
}

}

// An enum class whose members are texts too: NameOf(StatsAction::dau) is "dau". The members count from 0, and
// CountOf(StatsAction()) tells how many there are.
// A name that C++ reserves is declared with an underscore behind it, which is no part of the text.
#define NAMED_ENUM(Type, ...)                                                    \
    enum class Type { __VA_ARGS__ };                                             \
    constexpr int CountOf(Type) { return ::Zedoza::CountMembers(#__VA_ARGS__); } \
    inline const std::string& NameOf(Type member) {                              \
        static const ::Zedoza::EnumNames names(#__VA_ARGS__);                    \
        return names[static_cast<std::size_t>(member)];                          \
    }
