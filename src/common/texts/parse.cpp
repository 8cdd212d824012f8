/*
 * Reads a truth value by trimming the text and comparing all of it with each word, lowering A to Z
 * in the text alone.
 */
#include "common/texts/parse.h"

#include <algorithm>

namespace Zedoza {

std::optional<bool> ParseBool(std::string_view text) {
    const auto reads = [text = Trim(text)](std::string_view word) {
        return std::ranges::equal(text, word, {}, [](char letter) {
            return letter >= 'A' && letter <= 'Z' ? letter | 0x20 : letter;
        });
    };
    if (reads("true")) return true;
    if (reads("false")) return false;
    return {};
}

}
