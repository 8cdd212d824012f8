/*
 * Runs small requirement messages through RequirementManager and compares the verdicts, the
 * reported failures and the logged lines with tables of cases. Coins and Of build the messages,
 * and CountingValues answers them from a dictionary with three coins while it counts the
 * questions. A case can therefore state both whether a requirement passes and how far the
 * evaluation went before it was decided. The version test also depends on the shared
 * Environment::Current, which it sets first and clears at its end.
 */
#include "content/requirements/requirement_manager.h"

#include <gtest/gtest.h>

#include "content/requirements/dictionary_requirements_value_provider.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/log_recorder.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

namespace {

schema::Requirement Coins(schema::RequirementCheckType checkType, int amount) {
    schema::Requirement requirement;
    requirement.set_requirement_type(schema::DictionaryCheckRequirement);
    requirement.set_check_type(checkType);
    requirement.set_check_subject("coins");
    requirement.set_check_amount(amount);
    return requirement;
}

// A composite is compared with its check amount like any other value: with 1 it passes when the
// combination holds, with 0 when it does not. The default of 1 here lets the cases below read
// naturally. The check type stays at the default of the message.
schema::Requirement Of(schema::RequirementType type, const std::vector<schema::Requirement>& operands = {},
                       int amount = 1) {
    schema::Requirement requirement;
    requirement.set_requirement_type(type);
    requirement.set_check_amount(amount);
    requirement.mutable_sub_requirements()->Assign(operands.begin(), operands.end());
    return requirement;
}

// Three coins, and every question counted.
struct CountingValues : IGetRequirementsValue {
    // Has to stay above values, which is built from it: members are initialized in the order of
    // their declaration.
    const DictionaryRequirementsValueProvider::Dictionary dictionary{{"coins", 3}};
    const DictionaryRequirementsValueProvider values{dictionary};
    // Mutable because the interface asks for values through a const method.
    mutable int asked = 0;

    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override {
        // Composites are resolved first and get *this as provider, so their operands come back
        // through this method. Only what is no composite reaches the counter: And over has3 and
        // has3 counts 2, not 3.
        if (const auto composite =
                RequirementManager::GenericGetCurrentRequirementsValue(requirement, time, *this))
            return *composite;
        ++asked;
        return values.GetCurrentRequirementsValue(requirement, time);
    }
};

}

TEST(RequirementManager, AsksAndComparesValues) {
    using namespace schema;
    // With three coins held, has3 passes and has4 fails, at the price of one question each; never
    // fails without a question.
    const Requirement has3 = Coins(EqualTo, 3), has4 = Coins(EqualTo, 4), never = Of(Unachieveable);
    const Requirement newer = Of(static_cast<RequirementType>(20000));  // of a newer game's content

    struct Case {
        Requirement requirement;
        bool passes;
        // The number of values looked up, which shows where the evaluation stopped.
        int asked;
    };
    // And stops at its first failing operand and Or at its first passing one, so {has4, has3}
    // under And and {has3, has4} under Or ask once each. Not passes when no operand does, and
    // without operands it fails, while an empty And or Or passes. An unknown type is not simply
    // false: Not over newer fails too, and so does Or over newer with amount 0. It spoils only
    // what depends on it, so an Or with another passing operand still passes.
    for (const Case& c : {
             Case{Coins(EqualTo, 3), true, 1},
             Case{Coins(EqualTo, 2), false, 1},
             Case{Coins(LessThan, 3), false, 1},
             Case{Coins(LessThan, 4), true, 1},
             Case{Coins(LessThanOrEqualTo, 3), true, 1},
             Case{Coins(GreaterThan, 3), false, 1},
             Case{Coins(GreaterThan, -4), true, 1},
             Case{Coins(GreaterThanOrEqualTo, 3), true, 1},
             Case{Coins(NotEqualTo, 3), false, 1},

             Case{never, false, 0},
             Case{Of(TrueRequirement), true, 0},
             Case{newer, false, 0},
             Case{Of(NotRequirement, {newer}), false, 0},
             Case{Of(OrRequirement, {newer}, 0), false, 0},
             Case{Of(NotRequirement, {Of(OrRequirement, {newer, has4})}), false, 0},
             Case{Of(AndRequirement, {has3, newer}), false, 1},
             Case{Of(OrRequirement, {Of(AndRequirement, {newer, has3}), has3}), true, 1},  // another way

             Case{Of(AndRequirement), true, 0},
             Case{Of(AndRequirement, {has3, has3}), true, 2},
             Case{Of(AndRequirement, {has4, has3}), false, 1},
             Case{Of(OrRequirement), true, 0},
             Case{Of(OrRequirement, {has3, has4}), true, 1},
             Case{Of(OrRequirement, {has4, never}), false, 1},
             Case{Of(NotRequirement), false, 0},
             Case{Of(NotRequirement, {has4, never}), true, 1},
             Case{Of(NotRequirement, {has3, has4}), false, 1},
             Case{Of(NotRequirement, {Of(OrRequirement, {has4, has3})}), false, 2},
             // With the default amount a composite passes when its combination does not hold.
             Case{Of(AndRequirement, {has3}, 0), false, 1},
             Case{Of(AndRequirement, {has4}, 0), true, 1},
         }) {
        // Made anew for every case, so that the count starts at 0.
        const CountingValues values;
        EXPECT_EQ(RequirementManager::CheckRequirement(c.requirement, values, {}), c.passes)
            << c.requirement.DebugString();
        EXPECT_EQ(values.asked, c.asked) << c.requirement.DebugString();
    }
}

TEST(RequirementManager, ComparesVersionsByNumber) {
    // The version requirement is held against this shared environment, so it must be in place
    // before the first check.
    Environment::Current = std::make_shared<Environment>("version=1.10.0", "local");
    struct Case {
        schema::RequirementCheckType checkType;
        const char* version;
        bool passes;
    };
    // The parts compare as numbers: 1.10.0 is greater than 1.4.0 although it sorts before it as
    // text, and a missing part counts as zero, so 1.10 equals 1.10.0. A subject that is no version
    // fails every comparison tried here, even NotEqualTo.
    for (const Case& c : {
             Case{schema::GreaterThan, "1.4.0", true}, Case{schema::GreaterThan, "1.10.0", false},
             Case{schema::GreaterThanOrEqualTo, "1.10.0", true}, Case{schema::LessThan, "2.0.0", true},
             Case{schema::LessThanOrEqualTo, "1.9.999", false}, Case{schema::NotEqualTo, "1.10.1", true},
             Case{schema::EqualTo, "1.10", true}, Case{schema::EqualTo, "next", false},
             Case{schema::NotEqualTo, "next", false},  // no version
         }) {
        schema::Requirement requirement = Of(schema::ApplicationVersionRequirement);
        requirement.set_check_type(c.checkType);
        requirement.set_check_subject(c.version);
        EXPECT_EQ(RequirementManager::CheckRequirement(requirement, CountingValues(), {}), c.passes)
            << requirement.DebugString();
    }
    // The environment is shared by the whole process, so later tests must not find this one.
    Environment::Current = nullptr;
}

TEST(RequirementManager, NamesTheFirstRequirementThatFails) {
    schema::RequirementSet set;
    *set.add_unlock() = Of(schema::TrueRequirement);
    *set.add_unlock() = Of(schema::Unachieveable);
    *set.add_unlock() = Coins(schema::EqualTo, 3);
    const CountingValues values;

    const auto result = RequirementManager::CheckUnlock(&set, values, {});
    EXPECT_FALSE(result);
    // The result points into the set instead of holding a copy, so the set has to outlive it.
    EXPECT_EQ(result.firstFailedRequirement, &set.unlock(1));
    // The check ends at the second entry; the coins in the third are not asked for.
    EXPECT_EQ(values.asked, 0);
}

TEST(RequirementManager, SkipsOnlyWhatHasASet) {
    const schema::RequirementSet empty;
    schema::RequirementSet hidden;
    *hidden.add_visible() = Of(schema::Unachieveable);

    struct Case {
        const schema::RequirementSet* set;
        bool isVisible, isSkipped;
    };
    // A missing set and an empty one differ only in skipping: without a set nothing is skipped,
    // while an empty list of skip requirements counts as fulfilled. The hidden set fails on
    // visibility alone, since its other lists are empty.
    for (const Case& c : {Case{nullptr, true, false}, Case{&empty, true, true}, Case{&hidden, false, true}}) {
        const CountingValues values;
        EXPECT_EQ(RequirementManager::CheckVisibility(c.set, values, {}).successful, c.isVisible);
        EXPECT_EQ(RequirementManager::CheckVisibleAndUnlocked(c.set, values, {}).successful, c.isVisible);
        EXPECT_TRUE(RequirementManager::CheckUnlock(c.set, values, {}));
        EXPECT_TRUE(RequirementManager::CheckCost(c.set, values, {}));
        EXPECT_EQ(RequirementManager::CheckSkip(c.set, values, {}).successful, c.isSkipped);
    }
}

TEST(RequirementManager, FailsAndReportsWhatItDoesNotKnow) {
    schema::Requirement gems = Coins(schema::EqualTo, 1);
    gems.set_check_subject("gems");
    struct Case {
        schema::Requirement requirement;
        const char* line;
    };
    for (const Case& c : {
             Case{Coins(schema::RequirementCheckType(7), 3), "Unknown requirement type 7"},
             Case{gems, "Dictionary missing requirement check subject gems"},
             Case{Of(schema::CPIRequirement), "Unknown requirement type Cpirequirement"},
         }) {
        // Has to exist before the check, whose lines it records.
        LogRecorder log;
        EXPECT_FALSE(RequirementManager::CheckRequirement(c.requirement, CountingValues(), {}));
        // Compares the whole list, so a second line or another level fails the test as well. The
        // first case has an unknown check type, yet its line speaks of a requirement type too.
        EXPECT_EQ(log.lines, (std::vector<LogRecorder::Line>{{LogLevel::Error, c.line}}));
    }
}

}
