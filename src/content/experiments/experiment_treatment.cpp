/*
 * Turns one JSON object into a treatment, all or nothing: the first bad field is logged and gives
 * an empty result, so a caller can't get a treatment with part of its changes.
 */
#include "content/experiments/experiment_treatment.h"

#include <nlohmann/json.hpp>

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.ExperimentTreatment");

std::optional<ExperimentTreatment> ExperimentTreatment::Parse(const Json& object,
                                                              std::int32_t treatmentNumber) {
    ExperimentTreatment treatment{.treatmentNumber = treatmentNumber, .weight = SafeGetInt(object, "Weight")};
    // DrawTreatment sums and subtracts weights, so 5 and -5 would total 0 and draw nothing. A
    // weight of 0 is accepted, and such a treatment is not drawn.
    if (treatment.weight < 0) {
        log.Error("Failed to parse experiment treatment - negative weight");
        return {};
    }
    const Json* changes = SafeGetList(object, "RemoteConfigChanges");
    if (!changes || changes->empty()) {
        log.Error("Failed to parse experiment treatment - config changes was null or empty");
        return {};
    }
    for (const Json& change : *changes) {
        if (!change.is_object()) {
            log.Error("Failed to parse experiment treatment, remote config change was not a dictionary");
            return {};
        }
        const std::string key = SafeGetString(change, "RemoteConfigKey");
        if (key.empty()) {
            log.Error("Failed to parse experiment treatment, remote key was empty ");
            return {};
        }
        const std::string value = SafeGetString(change, "NewValue");
        if (value.empty()) {
            log.Error("Failed to parse experiment treatment, override value was empty ", key);
            return {};
        }
        // If a key occurs twice in the list, the later value replaces the earlier one.
        treatment.remoteConfigurationOverrides[key] = value;
    }
    return treatment;
}

}
