/*
 * Exercises grant and loot table parsing against a fake template store holding one subject id,
 * e_coins. Accepted grants are written back and compared as text, while refused ones must leave
 * exactly one error in a LogRecorder. The remaining tests cover an unsupported grant type, the
 * size limit on a grant list, and the defaults and refusals of loot tables.
 */
#include "content/grants/grant_json.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "content/fake_templates.h"
#include "content/grants/parse_utils.h"
#include "runtime/logging/log_recorder.h"

namespace Zedoza::Game {

namespace {

FakeTemplates Content() {
    FakeTemplates templates;
    templates.Add(49774, "e_coins");
    return templates;
}

}

TEST(GrantJson, WritesBackWhatItRead) {
    // The comparison is on dumped text, so member order and spacing count as well as values. An
    // amount of 0 must be written out, and so must an empty Grants list.
    for (
        const char* written : {
            R"({"grantType":"ResourceGrant","grantAmount":0,"grantSubjectId":"e_coins"})",
            R"({"grantType":"ExpiringResourceGrant","grantAmount":5,"grantSubjectId":"e_coins","expiringSeconds":60})",
            R"({"grantType":"LootGrant","grantAmount":2,"loot":{"Rolls":[{"RollCount":3,"RollType":"All","Outcomes":[)"
            R"({"Weight":5,"Grants":[]},)"
            R"({"Weight":1,"Grants":[{"grantType":"ResourceGrant","grantAmount":7,"grantSubjectId":"e_coins"}]}]}]}})",
        }) {
        // Content() builds a temporary store that is gone after this statement, so the grant must
        // stay usable without it and is written with a second one.
        const auto grant = ParseGrant(Json::parse(written), Content());
        ASSERT_TRUE(grant) << written;
        EXPECT_EQ(ToJsonDictionary(*grant, Content()).dump(), written);
    }
}

TEST(GrantJson, RefusesAGrantWithItsReason) {
    struct Case {
        const char* json;
        const char* line;
    };
    // Several inputs have more than one fault, which pins the order of checks: the third lacks
    // both subject and amount, yet only the subject is reported. An amount given as the string "5"
    // is not converted.
    for (const Case& c : {
             Case{R"({})", "Couldn't find a grant type"},
             Case{R"({"grantType":"Gift"})", "Failed to parse grant type Gift"},
             Case{R"({"grantType":"ResourceGrant"})", "Grant had no etid"},
             Case{R"({"grantType":"ResourceGrant","grantSubjectId":"e_gems"})",
                  "Couldn't find a reward et by id e_gems"},
             Case{R"({"grantType":"ResourceGrant","grantSubjectId":"e_coins","grantAmount":"5"})",
                  "No grant amount in reward tier found"},
             Case{R"({"grantType":"LootGrant","grantAmount":1})", "No loot in grant found"},
         }) {
        LogRecorder log;
        EXPECT_FALSE(ParseGrant(Json::parse(c.json), Content())) << c.json;
        EXPECT_EQ(log.lines, (std::vector<LogRecorder::Line>{{LogLevel::Error, c.line}}));
    }
}

TEST(GrantJson, TakesAnUnsupportedGrantAsNothing) {
    const auto grant = ParseGrant(
        Json::parse(R"({"grantType":"ChestGrant","grantSubjectId":"e_coins","grantAmount":1})"), Content());
    // An unsupported type differs from a refusal: a grant comes back, but with no field set, hence
    // zero serialized bytes.
    ASSERT_TRUE(grant);
    EXPECT_EQ(grant->ByteSizeLong(), 0);
}

TEST(GrantJson, HoldsAListToTheLimitOfAllJson) {
    const std::string list = R"({"Grants": [{}]})";
    EXPECT_TRUE(ParseUtils::ParseGrantList(list, Content()));
    // Trailing spaces are valid JSON, so only the length, 16 characters over MaxJsonBytes, can
    // cause this refusal.
    EXPECT_FALSE(ParseUtils::ParseGrantList(list + std::string(MaxJsonBytes, ' '), Content()));
}

TEST(GrantJson, ReadsLootTables) {
    const auto roll = [](const char* members) { return Text(R"({"Rolls":[{)", members, "}]}"); };
    struct Case {
        std::string json;
        bool isRead;
        int rollCount;
        schema::LootTableRollType rollType;
    };
    // A missing RollType reads as Weighted, and a RollCount that is missing or -2 reads as 1. One
    // bad outcome or nested grant refuses the whole table.
    for (const Case& c : {
             Case{R"({})", true, 0, schema::UnknownRollType},
             Case{roll(R"("Outcomes":[{"Weight":1,"Grants":[]}])"), true, 1, schema::Weighted},
             Case{roll(R"("RollCount":-2,"RollType":"Uniform","Outcomes":[{"Weight":1,"Grants":[]}])"), true,
                  1, schema::Uniform},
             Case{roll(R"("RollType":"Any","Outcomes":[{"Weight":1,"Grants":[]}])"), false, 0, {}},
             Case{roll(R"("Outcomes":[])"), false, 0, {}},
             Case{roll(R"("Outcomes":[{"Grants":[]}])"), false, 0, {}},
             Case{roll(R"("Outcomes":[{"Weight":1}])"), false, 0, {}},
             Case{
                 roll(R"("Outcomes":[{"Weight":1,"Grants":[{"grantType":"ResourceGrant"}]}])"), false, 0, {}},
             Case{R"({"Rolls":[1]})", false, 0, {}},
         }) {
        const auto table = ParseLootTable(Json::parse(c.json), Content());
        ASSERT_EQ(table.has_value(), c.isRead) << c.json;
        // Refused tables and the empty object have no first roll to inspect, so their expected
        // count and type go unused.
        if (!table || table->rolls().empty()) continue;
        EXPECT_EQ(table->rolls(0).roll_count(), c.rollCount) << c.json;
        EXPECT_EQ(table->rolls(0).roll_type(), c.rollType) << c.json;
    }
}

}
