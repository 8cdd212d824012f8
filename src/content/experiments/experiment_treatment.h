#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "content/configuration_values.h"

namespace Zedoza::Game {

// What an experiment changes for the players it gives this treatment.
struct ExperimentTreatment {
    std::int32_t treatmentNumber = 0;  // from 1, in the order of the configuration
    std::int32_t weight = 0;
    ConfigurationValues remoteConfigurationOverrides;

    [[nodiscard]] static std::optional<ExperimentTreatment> Parse(const Json& object,
                                                                  std::int32_t treatmentNumber);
};

// Draws by weight; 0 when no treatment has any. The dice answer a number from 0 to below their argument.
template <class Dice>
std::int32_t DrawTreatment(const std::vector<ExperimentTreatment>& treatments, Dice&& dice) {
    std::int64_t total = 0;
    for (const auto& treatment : treatments) total += treatment.weight;
    if (total == 0) return 0;
    std::int64_t drawn = dice(total);
    for (const auto& treatment : treatments) {
        if (drawn < treatment.weight) return treatment.treatmentNumber;
        drawn -= treatment.weight;
    }
    return 0;
}

}
