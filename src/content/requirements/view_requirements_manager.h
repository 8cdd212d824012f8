#pragma once

#include <functional>
#include <string>
#include <vector>

#include "content/requirement_value.h"
#include "content/requirements/requirement_manager.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

// Answers requirements about what only the presentation knows: the live events of the moment. Handed to
// RequirementManager in a player's place, it decides a tutorial's view requirements.
class ViewRequirementsManager final : public IGetRequirementsValue {
public:
    std::function<std::vector<std::string>()> GetActiveEvents;  // their templates' names

    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override;

    // Whether the feature of this template is visible and unlocked by these values.
    // Waits for a screen with requirements of its own.
    RequirementResult CheckFeature(const schema::EntityTemplate& feature, DateTime time) const;
};

}
