#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace schema {
class Player;
}

namespace Zedoza::Game::StableExperiments {

// The settled variant of an experiment for players who installed the game since it was settled; none for
// everybody else.
std::optional<std::int32_t> GetExperimentVariant(std::string_view experiment, const schema::Player& player);

}
