/*
 * Answers each experiment lookup with the caller's default and logs an error that names the
 * experiment.
 */
#include "player/player.h"
#include "runtime/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

std::int32_t Player::GetExperimentVariant(std::string_view experiment, std::int32_t defaultVariant) const {
    log.Error("Requesting experiment variant before experiments has been setup! ", experiment);
    return defaultVariant;
}

}
