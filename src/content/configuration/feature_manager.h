#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "content/entity_template_provider.h"
#include "content/requirement_value.h"

namespace Zedoza::Game {

// Knows the features of the content, and whether the player has unlocked them.
class FeatureManager {
public:
    // Once content and player exist. The player keeps the templates alive.
    void Init(std::shared_ptr<const IGetRequirementsValue> player, const IEntityTemplateProvider& templates);
    bool IsFeatureUnlocked(std::int32_t etid) const;

private:
    std::shared_ptr<const IGetRequirementsValue> player_;
    std::map<std::int32_t, const schema::EntityTemplate*> allFeatures_;
};

}
