#pragma once

#include <exception>
#include <string_view>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

// Reporting must never cost the player anything: whatever it throws ends here, as an error line.
void Harmlessly(const Logger& log, std::string_view complaint, const auto& report) {
    try {
        report();
    } catch (const std::exception& error) {
        log.Error(complaint, error.what());
    } catch (...) {
        log.Error(complaint, "of an unknown kind");
    }
}

}
