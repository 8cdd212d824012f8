/*
 * Sets up the player's experiment manager and answers which variant of an experiment the player
 * has; until the setup, requests are logged as errors.
 */
#include "content/experiments/experiment_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

// A second call replaces the manager, so pointers that Experiments() gave out before are then
// invalid.
void Player::InitializeExperiments() {
    experiments_ = std::make_unique<ExperimentManager>(*record_);
    if (!GameState::RawInstrumentationConfiguration.empty())
        experiments_->LoadInstrumentationConfiguration(GameState::RawInstrumentationConfiguration);
}

// Null before the setup. The player stays the owner.
ExperimentManager* Player::Experiments() const {
    if (!experiments_) log.Error("Requesting experiment manager before experiments has been setup!");
    return experiments_.get();
}

std::int32_t Player::GetExperimentVariant(std::string_view experiment, std::int32_t defaultVariant) const {
    if (experiments_) return experiments_->GetVariant(experiment, defaultVariant);
    // The caller goes on with its own default, so an early request changes no outcome but the log.
    log.Error("Requesting experiment variant before experiments has been setup! ", experiment);
    return defaultVariant;
}

}
