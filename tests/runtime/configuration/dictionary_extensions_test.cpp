/*
 * Checks the lenient getters for JSON objects and for maps of texts, and the helpers that merge
 * and count in maps. A getter answers with its fallback instead of throwing when a key is missing.
 * For a value of another kind the answer depends on the getter: numbers, texts and switches give
 * the fallback, while dictionaries and lists may give null.
 */
#include "runtime/configuration/dictionary_extensions.h"

#include <gtest/gtest.h>
#include <map>
#include <nlohmann/json.hpp>

using namespace Zedoza;
using namespace Zedoza::DictionaryExtensions;

TEST(DictionaryExtensions, ReadsMembersByTheirKind) {
    const Json object = Json::parse(R"({"z": 4294967297, "a": 2.5, "text": "7", "flag": true, "none": null,
                                        "list": [1, 4294967298, 2.0, "3", null], "inner": {}, "date": "2026-03-04"})");
    // Members keep the order of the text; sorted by key, "a" would come first.
    EXPECT_EQ(object.begin().key(), "z");

    // 4294967297 is 2^32 + 1. An int keeps the low 32 bits, which are 1, while a float has too few
    // digits and rounds to 2^32.
    EXPECT_EQ(SafeGetInt(object, "z", 9), 1);
    EXPECT_EQ(SafeGetLong(object, "z", 9), 4294967297);
    EXPECT_EQ(SafeGetFloat(object, "z", 9), 4294967296.0f);
    EXPECT_EQ(SafeGetFloat(object, "a", 9), 2.5f);
    EXPECT_EQ(SafeGetString(object, "text", "x"), "7");
    EXPECT_TRUE(SafeGetBool(object, "flag"));
    for (const char* other : {"a", "text", "none", "list", "missing"}) {
        SCOPED_TRACE(other);
        EXPECT_EQ(SafeGetInt(object, other, 9), 9);
        EXPECT_TRUE(SafeGetBool(object, other, true));
    }
    EXPECT_EQ(SafeGetString(object, "a", "x"), "x");

    // A whole number is read as Unix seconds and a date text as midnight UTC. The fraction 2.5 is
    // neither and gives the empty date.
    EXPECT_EQ(SafeGetDateTime(object, "z"), DateTime::FromUnixSeconds(4294967297));
    EXPECT_EQ(SafeGetDateTime(object, "date"), DateTime::FromUnixSeconds(1'772'582'400));
    EXPECT_EQ(SafeGetDateTime(object, "a"), DateTime{});

    EXPECT_EQ(SafeGetDict(object, "inner"), &object["inner"]);
    // The fallback serves a missing key only. A member of another kind gives null, even with a
    // fallback at hand.
    EXPECT_EQ(SafeGetDict(object, "a", &object), nullptr);
    EXPECT_EQ(SafeGetDict(object, "missing", &object), &object);
    EXPECT_EQ(SafeGetList(object, "list"), &object["list"]);
    EXPECT_EQ(SafeGetList(object, "inner", &object), nullptr);

    // Only whole numbers are taken, so 2.0, "3" and null are left out. The 2 comes from
    // 4294967298, which is 2^32 + 2 and loses its high bits; the 64-bit list below keeps it whole.
    EXPECT_EQ(SafeGetIntList(object, "list"), (std::vector{1, 2}));
    EXPECT_EQ(SafeGetPidList(object, "list"), (std::vector<std::int64_t>{1, 4294967298}));
    EXPECT_EQ(SafeGetIntList(object, "a", {5}), std::vector{5});
    EXPECT_EQ(SafeGetInt(object["list"], "z", 9), 9);  // not an object
}

TEST(DictionaryExtensions, ReadsListsOfOneKind) {
    using Texts = std::optional<std::vector<std::string>>;
    const Json object = {{"mixed", {"a", 1, nullptr, "b"}}, {"number", 1}};
    // The last argument decides about entries of another kind: false skips them, true gives up the
    // whole list. A member that is no list gives none either way.
    EXPECT_EQ(SafeGetList<std::string>(object, "mixed", {}, false), (Texts{{"a", "b"}}));
    EXPECT_EQ(SafeGetList<std::string>(object, "mixed", {}, true), Texts{});
    EXPECT_EQ(SafeGetList<std::string>(object, "number", {}, false), Texts{});
    EXPECT_EQ(SafeGetList<std::string>(object, "missing", {}, true), Texts{std::in_place});
    EXPECT_EQ(SafeGetList<std::string>(object, "missing", Texts{{"x"}}, true), (Texts{{"x"}}));
}

TEST(DictionaryExtensions, ReadsTextsOfAMap) {
    // Texts are trimmed before they are read, and a number may carry a plus sign.
    const std::map<std::string, std::string> texts{{"count", " +12 "}, {"flag", " true "}, {"word", "yes"}};
    EXPECT_EQ(SafeGetString(texts, "word", "x"), "yes");
    EXPECT_EQ(SafeGetInt(texts, "count"), 12);
    EXPECT_EQ(SafeGetLong(texts, "word", 9), 9);
    EXPECT_TRUE(SafeGetBool(texts, "flag"));
    EXPECT_TRUE(SafeGetBool(texts, "word", true));
    EXPECT_EQ(SafeGetDateTime(texts, "missing", DateTime::FromUnixSeconds(1)), DateTime::FromUnixSeconds(1));
}

TEST(DictionaryExtensions, MergeAndCountInMaps) {
    using Counts = std::map<std::string, int>;
    Counts counts{{"kept", 1}, {"replaced", 2}};
    // Merging overwrites, so 2 becomes 5. Counting adds to what is there, 1 + 3 = 4, and starts a
    // new key at the given 3.
    Zedoza::DictionaryExtensions::MergeIn(counts, Counts{{"replaced", 5}});
    for (const char* key : {"kept", "new"}) Zedoza::DictionaryExtensions::AddOrIncrement(counts, key, 3);
    EXPECT_EQ(counts, (Counts{{"kept", 4}, {"new", 3}, {"replaced", 5}}));
}
