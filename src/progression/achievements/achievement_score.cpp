/*
 * Tests the values reported with an action against its two lists of requirements and works out the
 * score they bring. CheckScoreRequirements runs both lists into one result; for each active
 * requirement, the inner Match gathers the values that meet it and raises the increment.
 */
#include "progression/achievements/achievement_score.h"

#include <algorithm>

#include "common/texts/parse.h"
#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "schema/content/achievement.pb.h"

namespace Zedoza::Game {

namespace {

using Requirements = google::protobuf::RepeatedPtrField<schema::AchievementScoreRequirement>;

enum class Needs { All, Any };

// The kind of value must fit too: a text meets only a string requirement, a number only an integer
// one. The reported number stands on the left, so 7 against a required 5 compares as greater.
bool Meets(const AchievementScoreValue& reported, const schema::AchievementScoreRequirement& requirement) {
    if (reported.type != requirement.type()) return false;
    if (const auto* text = std::get_if<std::string>(&reported.value))
        return requirement.has_string_req() && Trim(*text) == Trim(requirement.string_req().value());
    return requirement.has_int_req() && RequirementManager::Passes(requirement.int_req().check_type(),
                                                                   std::get<std::int32_t>(reported.value) <=>
                                                                       requirement.int_req().value());
}

// Whether any value meets it. Those that do go into the result.
bool Match(const schema::AchievementScoreRequirement& requirement,
           const std::vector<AchievementScoreValue>& values, AchievementScoreResult& result) {
    std::int32_t passes = 0;
    std::int32_t largest = 0;
    for (const AchievementScoreValue& reported : values) {
        if (!Meets(reported, requirement)) continue;
        result.passingScoreRequirements.push_back(&requirement);
        result.passingScoreValues.push_back(reported);
        ++passes;
        if (const auto* number = std::get_if<std::int32_t>(&reported.value))
            largest = std::max(largest, *number);
    }
    // If values 3 and 8 pass, the first way offers 8 and the second 2; an earlier offer of 10
    // would stay. The value wins if both are set, and texts or negative numbers offer 0 by it.
    if (requirement.use_value_as_score()) result.scoreInc = std::max(result.scoreInc, largest);
    else if (requirement.use_pass_count_as_score()) result.scoreInc = std::max(result.scoreInc, passes);
    return passes > 0;
}

bool Match(const Requirements& requirements, Needs needs, const AchievementScoreValues& values,
           const Player& player, AchievementScoreResult& result) {
    if (!values) return requirements.empty();
    bool hasFailed = false;
    for (const schema::AchievementScoreRequirement& requirement : requirements) {
        if (!RequirementManager::CheckRequirements(requirement.active_requirements(), player,
                                                   GameTime::Now()))
            continue;
        // Holds the outcome of the last active requirement tested, which decides the list: All
        // stops at the first failure, Any at the first success. What comes after the stop adds
        // neither values nor score. If none is active, the list passes, even for Any.
        hasFailed = !Match(requirement, *values, result);
        if (needs == Needs::All ? hasFailed : !hasFailed) break;
    }
    return !hasFailed;
}

}

bool AchievementScoreResult::ContainsPassingValueType(schema::AchievementScoreRequirementType type) const {
    return std::ranges::count(passingScoreValues, type, &AchievementScoreValue::type) > 0;
}

// The result points into the action's requirements, so the action must outlive it. Etid and
// earlier score are left at 0 here. If either list fails, what was gathered is dropped.
std::optional<AchievementScoreResult> CheckScoreRequirements(const schema::AchievementScoreAction& action,
                                                             const AchievementScoreValues& values,
                                                             const Player& player) {
    AchievementScoreResult result;
    if (!Match(action.all_requirements(), Needs::All, values, player, result) ||
        !Match(action.any_requirements(), Needs::Any, values, player, result))
        return {};
    return result;
}

}
