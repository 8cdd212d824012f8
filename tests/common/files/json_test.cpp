/*
 * Checks that JSON text is refused by its depth, length or form before it is used, and that
 * formatting leaves strings alone. A refusal shows as a discarded value, not as an exception.
 */
#include "common/files/json.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace Zedoza;

TEST(JsonReader, RefusesWhatIsMalformedTooDeepOrTooLong) {
    const auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    struct Case {
        const char* name;
        std::string text;
        bool isRead;
    };
    for (const Case& c : {
             Case{"as deep as may be", nested(MaxJsonDepth), true},
             Case{"one deeper", nested(MaxJsonDepth + 1), false},
             Case{"deep enough to end the stack", R"({"a":)" + nested(200'000) + R"(,"b":1})", false},
             Case{"brackets in a string", R"(["\")" + nested(100) + R"("])", true},
             Case{"behind a string that ends in a backslash", R"(["\\",)" + nested(100) + "]", false},
             Case{"too long", '"' + std::string(MaxJsonBytes, 'a') + '"', false},
             Case{"cut", R"({"token":"secret)", false},
             Case{"endless number", "1e999", false},
         }) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(TryParseJson(c.text).is_discarded(), !c.isRead);
    }
}

TEST(JsonReader, IndentsAllButStrings) {
    // 1.50 keeps its last zero, so numbers are copied as written.
    EXPECT_EQ(JsonHelper::FormatJson(R"({"a":[1.50,"{\",:"]})"), R"({
    "a": [
        1.50,
        "{\",:"
    ]
})");
}
