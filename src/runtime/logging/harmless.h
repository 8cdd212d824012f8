#pragma once

#include <exception>
#include <string_view>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

// What the game can do without must never cost the player anything: whatever it throws ends here, as an error
// line.
void Harmlessly(const Logger& log, std::string_view complaint, const auto& act) {
    try {
        act();
    } catch (const std::exception& error) {
        log.Error(complaint, error.what());
    } catch (...) {
        log.Error(complaint, "of an unknown kind");
    }
}

}
