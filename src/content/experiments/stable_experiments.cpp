/*
 * Looks an experiment up in a fixed table and gives its variant if the player's install date is
 * not before the entry's live date. An empty result sends ExperimentManager on to the received
 * values.
 */
#include "content/experiments/stable_experiments.h"

#include <algorithm>

#include "common/date_time.h"
#include "content/experiments/experiment_names.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::StableExperiments {

namespace {

const Logger log("Zedoza.Game.StableExperiments");

struct Settings {
    std::string_view experimentName;
    std::int32_t variant;
    std::int64_t liveDate;  // Unix seconds
};

constexpr std::int64_t EveryInstall = -DateTime::UnixEpochSeconds;

constexpr Settings KnownExperiments[] = {
    {ExperimentNames::TestExperiment, 1, 1'605'398'400},  // 15 November 2020
    {ExperimentNames::ConsentManagementPlatform, 1, EveryInstall},
    {ExperimentNames::OptimizeVideoAdsCPM, 1, EveryInstall},
    {ExperimentNames::ApsRequestBanner, 1, EveryInstall},
};

}

std::optional<std::int32_t> GetExperimentVariant(std::string_view experiment, const schema::Player& player) {
    const auto* known = std::ranges::find(KnownExperiments, experiment, &Settings::experimentName);
    if (known == std::ranges::end(KnownExperiments)) return {};
    // Entries with EveryInstall need an install date too.
    if (!player.has_install_date()) {
        log.Error("Asked for a stable experiment but player had no install date");
        return {};
    }
    // The live date itself counts: an install at 1'605'398'400 gets the test experiment's variant
    // 1, one second earlier gets none.
    if (player.install_date().seconds() < known->liveDate) return {};
    return known->variant;
}

}
