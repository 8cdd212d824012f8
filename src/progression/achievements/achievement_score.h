#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace schema {
class AchievementScoreAction;
class AchievementScoreRequirement;
enum AchievementScoreRequirementType : int;
}

namespace Zedoza::Game {

class Player;

// Something that is reported with an action, for achievements to test.
struct AchievementScoreValue {
    schema::AchievementScoreRequirementType type;
    std::variant<std::int32_t, std::string> value;
};

// None is not the same as an empty list: it meets no requirement, not even an inactive one.
using AchievementScoreValues = std::optional<std::vector<AchievementScoreValue>>;

struct AchievementScoreResult {
    std::int32_t achievementEtid = 0;
    std::int32_t scoreBefore = 0;
    std::int32_t scoreInc = 0;
    // Side by side: a requirement stands once for each value that met it.
    std::vector<const schema::AchievementScoreRequirement*> passingScoreRequirements;
    std::vector<AchievementScoreValue> passingScoreValues;

    // Waits for achievements for more than visits.
    bool ContainsPassingValueType(schema::AchievementScoreRequirementType type) const;
};

// None unless the values meet the action's requirements. The increment is the most that these offer, else 0.
std::optional<AchievementScoreResult> CheckScoreRequirements(const schema::AchievementScoreAction& action,
                                                             const AchievementScoreValues& values,
                                                             const Player& player);

}
