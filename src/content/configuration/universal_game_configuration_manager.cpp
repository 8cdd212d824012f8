/*
 * Holds the test group's own numbers, parsed from a JSON text, and puts positive remote values
 * before them. If the text is no JSON object, nobody counts as in the group.
 */
#include "content/configuration/universal_game_configuration_manager.h"

#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "content/experiments/experiment_manager.h"
#include "content/experiments/experiment_names.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.UniversalGameConfiguration");

void UniversalGameConfigurationManager::Init(const std::string& rawConfig) {
    configuration_.clear();
    const Json document = TryParseJson(rawConfig);
    isConfigured_ = document.is_object();
    if (!isConfigured_) return log.Error("Failed to parse UGC - empty");
    // The fallback of -1 and the test for 0 or more drop negative numbers along with it, while a
    // zero is kept.
    for (const auto& [key, value] : document.items())
        if (const std::int32_t number = DictionaryExtensions::SafeGetInt(document, key, -1); number >= 0)
            configuration_[key] = number;
}

bool UniversalGameConfigurationManager::IsEnabledForPlayer(ExperimentManager& experiments) const {
    return isConfigured_ && experiments.GetVariant(ExperimentNames::UniversalGameConfiguration) > 0;
}

std::optional<std::int32_t> UniversalGameConfigurationManager::Value(const std::string& key) const {
    // Zero stands for no remote value, so the remote side can't set 0: with 0 there and 30 in the
    // group's own, the answer is 30.
    if (const std::int32_t remote = Environment::RemoteInt(key, 0); remote > 0) return remote;
    const auto found = configuration_.find(key);
    return found == configuration_.end() ? std::nullopt : std::optional(found->second);
}

}
