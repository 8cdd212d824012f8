/*
 * Splits an enum's member list into names wherever other characters interrupt letters, digits and
 * underscores; an initializer such as = 5 would count as a name.
 */
#include "common/texts/named_enum.h"

#include <cctype>

namespace Zedoza {

EnumNames::EnumNames(std::string_view members) {
    bool isInside = false;
    for (const char c : members) {
        const bool isLetter = std::isalnum(static_cast<unsigned char>(c)) || c == '_';
        if (isLetter && !isInside) names_.emplace_back();
        if (isLetter) names_.back() += c;
        isInside = isLetter;
    }
    for (std::string& name : names_)
        if (name.ends_with('_')) name.pop_back();
}

}
