/*
 * Checks that ViewRequirementsManager answers event requirements from the names that its
 * GetActiveEvents callback returns, first as a bare count and then through the unlock requirements
 * of a feature.
 */
#include "content/requirements/view_requirements_manager.h"

#include <gtest/gtest.h>

#include "schema/content/entity_template.pb.h"
#include "schema/content/requirement.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(ViewRequirementsManager, CountsTheLiveEventsOfThatName) {
    struct Case {
        schema::RequirementType type;
        const char* subject;
        int value;
    };
    ViewRequirementsManager manager;
    manager.GetActiveEvents = [] { return std::vector<std::string>{"race", "race", "harvest"}; };
    // A name counts as often as it is listed, so "race" gives 2. An empty subject counts all three
    // events, and a requirement of another type gives 0 even though its subject matches.
    for (const Case& c :
         {Case{schema::EventActiveRequirement, "race", 2}, Case{schema::EventActiveRequirement, "feast", 0},
          Case{schema::EventActiveRequirement, "", 3}, Case{schema::ResourceRequirement, "race", 0}}) {
        schema::Requirement requirement;
        requirement.set_requirement_type(c.type);
        requirement.set_check_subject(c.subject);
        EXPECT_EQ(manager.GetCurrentRequirementsValue(requirement, {}), c.value) << c.subject;
    }
}

TEST(ViewRequirementsManager, OpensAFeatureWhileItsEventRuns) {
    schema::EntityTemplate feature;
    auto& unlock = *feature.mutable_components()->mutable_feature()->mutable_requirements()->add_unlock();
    unlock.set_requirement_type(schema::EventActiveRequirement);
    // Amount and subject stay unset, so this asks for more than 0 events of whatever name: no
    // event fails, one race passes.
    unlock.set_check_type(schema::GreaterThan);

    ViewRequirementsManager manager;
    // No callback is set yet, which has to count as no events. The result points at the
    // requirement inside feature.
    EXPECT_EQ(manager.CheckFeature(feature, {}).firstFailedRequirement, &unlock);
    manager.GetActiveEvents = [] { return std::vector<std::string>{"race"}; };
    EXPECT_TRUE(manager.CheckFeature(feature, {}));
}
