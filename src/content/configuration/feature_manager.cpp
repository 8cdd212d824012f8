/*
 * Collects the feature templates by id and answers whether the player meets a feature's
 * requirements at the current game time. Init must run before IsFeatureUnlocked, which reads the
 * player given there. Calling Init again starts the collection afresh.
 */
#include "content/configuration/feature_manager.h"

#include "content/requirements/requirement_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.FeatureManager");

void FeatureManager::Init(std::shared_ptr<const IGetRequirementsValue> player,
                          const IEntityTemplateProvider& templates) {
    player_ = std::move(player);
    allFeatures_.clear();
    for (const auto* et : templates.GetEntityTemplatesByTag(schema::Feature, true)) {
        // The tag alone isn't enough: IsFeatureUnlocked reads the requirements from the feature
        // component, so a template without one is logged and left out.
        if (et->components().has_feature()) allFeatures_[et->entity_template_id()] = et;
        else log.Error(et->entity_template_id(), " had a feature tag but was not a feature");
    }
    log.Info("Completed loading features, loaded ", allFeatures_.size(), " features");
}

bool FeatureManager::IsFeatureUnlocked(std::int32_t etid) const {
    const auto feature = allFeatures_.find(etid);
    // An unknown id counts as locked.
    if (feature == allFeatures_.end()) {
        log.Error("Unknown feature ", etid);
        return false;
    }
    const auto* requirements = GetRequirements(feature->second->components().feature());
    return RequirementManager::CheckUnlock(requirements, *player_, GameTime::Now()).successful;
}

}
