#pragma once

#include <stdexcept>
#include <string>

#include "runtime/texts/loc.h"

namespace Zedoza::Game {

// The game can't even begin, and has touched nothing.
struct StartRefused : std::runtime_error {
    StartRefused(const std::string& reason, std::string textKey, Substitutions substitutions = {})
        : runtime_error(reason), textKey(std::move(textKey)), substitutions(std::move(substitutions)) {}

    // Says so in a window of its own, until the player closes it.
    void TellPlayer() const;

    std::string textKey;  // of the sheet System
    Substitutions substitutions;
};

}
