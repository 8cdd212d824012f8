/*
 * Exercises the parsing of single requirements, of composites with nested requirements, and of
 * requirement sets. A fake template store is passed where a subject name must resolve to an id,
 * and null elsewhere. Faulty children are placed inside a composite to show that they are dropped
 * and logged without losing their siblings or the parent.
 */
#include "content/requirements/requirement_json.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "content/fake_templates.h"
#include "runtime/logging/log_recorder.h"

namespace Zedoza::Game {

TEST(RequirementJson, ReadsARequirement) {
    FakeTemplates templates;
    templates.Add(49774, "e_coins");
    // The spaces around the check type are deliberate: the value must still match
    // GreaterThanOrEqualTo.
    const auto price =
        Json::parse(R"({"requirementType":"ResourceRequirement","checkType":" GreaterThanOrEqualTo ",
                                       "checkSubject":"e_coins","checkAmount":500})");

    const auto requirement = ParseRequirement(price, &templates);
    ASSERT_TRUE(requirement);
    EXPECT_EQ(requirement->requirement_type(), schema::ResourceRequirement);
    EXPECT_EQ(requirement->check_type(), schema::GreaterThanOrEqualTo);
    EXPECT_EQ(requirement->check_subject(), "e_coins");
    EXPECT_EQ(requirement->check_subject_id(), 49774);
    EXPECT_EQ(requirement->check_amount(), 500);
    // Without templates the requirement still parses, but its subject id stays 0 instead of 49774.
    EXPECT_EQ(ParseRequirement(price, nullptr)->check_subject_id(), 0);
}

TEST(RequirementJson, LeavesOutWhatDoesNotParse) {
    struct Case {
        const char* json;
        const char* line;
    };
    // The type is checked before the check type, so an entry failing on both logs only the type.
    // The fourth case gets past the type with the numeric string "6" and fails on "Same".
    for (const Case& c : {
             Case{R"({"checkType":"EqualTo"})", "Failed to parse requirement - missing requirement type"},
             Case{R"({"requirementType":"truerequirement"})",
                  "Failed to parse req type - unknown truerequirement"},
             Case{R"({"requirementType":"TrueRequirement"})",
                  "Failed to parse requirement - missing check type"},
             Case{R"({"requirementType":"6","checkType":"Same"})",
                  "Failed to parse check type - unknown Same"},
             Case{"5", "Requirement was not an object"},
         }) {
        LogRecorder log;
        // The faulty entry comes first, so stopping at it would lose the two good ones and give a
        // size of 0 instead of 2.
        const auto list = Json::array({Json::parse(c.json),
                                       Json{{"requirementType", "CPIRequirement"}, {"checkType", "EqualTo"}},
                                       Json{{"requirementType", "Cpirequirement"}, {"checkType", "0"}}});
        const Json composite{
            {"requirementType", "AndRequirement"}, {"checkType", "EqualTo"}, {"subRequirements", list}};
        EXPECT_EQ(ParseRequirement(composite, nullptr)->sub_requirements_size(), 2) << c.json;
        EXPECT_EQ(log.lines, (std::vector<LogRecorder::Line>{{LogLevel::Error, c.line}}));
    }
}

TEST(RequirementJson, ReadsASetByItsCapitalKeys) {
    const auto set = ParseRequirementSet(Json::parse(R"({
        "Visible":[{"requirementType":"TrueRequirement","checkType":"EqualTo"}],
        "unlock":[{"requirementType":"TrueRequirement","checkType":"EqualTo"}],
        "Cost":"free"})"),
                                         nullptr);
    EXPECT_EQ(set.visible_size(), 1);
    // Sizes can't be negative, so a zero sum proves each list empty: the lowercase "unlock" key is
    // ignored, and a Cost that is a string adds nothing.
    EXPECT_EQ(set.unlock_size() + set.cost_size() + set.skip_size() + set.advance_size(), 0);
}

}
