/*
 * Merges the integer values of two configurations into one map and picks a variant from several
 * ranked sources. In GetVariant the player's override comes first, then the device restriction,
 * the stable experiments, the received value and last the caller's default. Both configurations
 * write to the same map, so for a shared key the later arrival wins.
 */
#include "content/experiments/experiment_manager.h"

#include "common/texts/parse.h"
#include "content/experiments/experiment_names.h"
#include "content/experiments/stable_experiments.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

void ExperimentManager::SetVariants(const ConfigurationValues& values) {
    for (const auto& [key, value] : values)
        if (const auto variant = ParseInteger<std::int32_t>(value)) variants_[key] = *variant;
}

void ExperimentManager::ReceiveRemoteConfig(const ConfigurationValues& values) {
    SetVariants(values);
    // Values and flag are set before the event is raised, so its handlers find the new variants.
    isRemoteConfigLoaded_ = true;
    schema::ViewEvent updated;
    updated.mutable_remote_config_updated();
    ViewEventBus::Raise(updated);
}

void ExperimentManager::ReceiveQuarvaneConfig(const ConfigurationValues& values) {
    SetVariants(values);
    isQuarvaneConfigLoaded_ = true;
}

std::int32_t ExperimentManager::GetVariant(std::string_view experiment, std::int32_t defaultVariant,
                                           bool areOverridesAllowed) {
    if (areOverridesAllowed && isQuarvaneConfigLoaded_) {
        const auto& overrides = player_.experiment_overrides();
        const auto found = overrides.find(std::string(experiment));
        if (found != overrides.end()) return found->second;
    }
    // Answers 0 rather than defaultVariant, so a caller whose default is 1 still gets the feature
    // off on a restricted device.
    if (IsExperimentDisabledByDeviceRestriction(experiment)) return 0;
    if (const auto variant = StableExperiments::GetExperimentVariant(experiment, player_)) return *variant;
    const auto received = variants_.find(experiment);
    return received == variants_.end() ? defaultVariant : received->second;
}

std::map<std::string, std::int32_t> ExperimentManager::GetAllVariants() {
    std::map<std::string, std::int32_t> variants;
    for (const std::string_view experiment : ExperimentNames::All)
        variants.emplace(experiment, GetVariant(experiment));
    return variants;
}

}
