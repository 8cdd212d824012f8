#pragma once

#include <cstdint>

namespace Zedoza::Game::Feature {

// For the local player, now. A missing feature is locked.
bool IsUnlocked(std::int32_t featureEtid);

}
