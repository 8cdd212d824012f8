/*
 * Reads a JSON object of developers' values and lays them over the remote configuration, which
 * must already stand in the ServiceLocator.
 */
#include "content/configuration/global_experiment_manager.h"

#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "content/configuration/remote_configuration_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.GlobalExperimentManager");

bool GlobalExperimentManager::LoadExperimentSettings() {
    constexpr std::string_view path = "experiments.json";
    const auto text = ReadTextResource(path);
    if (!text) {
        log.Warn("No experiments override file exists at ", path);
        // Having no file is the normal case and counts as success.
        return true;
    }
    const Json settings = TryParseJson(*text);
    if (!settings.is_object()) {
        log.Error("Invalid experiment json");
        return false;
    }
    for (const auto& [key, value] : settings.items()) {
        // Configuration values are kept as text, so the number 5 is passed on as "5". Other types,
        // true and false among them, are logged and skipped, and the result stays true.
        if (value.is_string())
            ServiceLocator::RemoteConfiguration->OverrideValue(key, value.get<std::string>());
        else if (value.is_number_integer())
            ServiceLocator::RemoteConfiguration->OverrideValue(key, value.dump());
        else log.Error("Unsupported type in experiment override ", value.type_name());
    }
    return true;
}

}
