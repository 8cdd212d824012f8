#pragma once

#include <cstdint>
#include <memory>
#include <variant>

#include "simulation/elements/ad_bag_info.h"

namespace Zedoza::Game {

struct EnemyInfo;

// What screens and tutorials tell the battle, and what it tells them.
namespace GameEvents {

// To the battle.
struct ResetWave {};
struct PlayerInputReceived {};  // the player wants the next wave
struct SetSpawnDisabled {
    bool isDisabled;
};
struct SetEnemiesDisabled {
    bool isDisabled;
};
struct SetFiringDisabled {
    bool isDisabled;
};
struct TogglePowerUp {
    std::int32_t powerUpEtid;
};
struct CancelPowerUp {};

// From the battle.
struct WaveStart {};  // the pause before a wave begins
struct EnemyDied {
    std::shared_ptr<const EnemyInfo> enemy;
};
struct AdBagSelected {
    AdBagType type;
    std::int32_t adBagId;
};
struct PowerUpEnabled {
    std::int32_t powerUpEtid;
};  // or disabled again
struct PowerUpActivated {
    std::int32_t powerUpEtid;
};

}

using GameEvent =
    std::variant<GameEvents::ResetWave, GameEvents::PlayerInputReceived, GameEvents::SetSpawnDisabled,
                 GameEvents::SetEnemiesDisabled, GameEvents::SetFiringDisabled, GameEvents::TogglePowerUp,
                 GameEvents::CancelPowerUp, GameEvents::WaveStart, GameEvents::EnemyDied,
                 GameEvents::AdBagSelected, GameEvents::PowerUpEnabled, GameEvents::PowerUpActivated>;

}
