#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Lays out the board of a new battle as the stages describe it.
class StageGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Initialize(GameLoopState& state) override;

private:
    void SetupMergeBoards(const schema::StageComponent& stage);
};

PathInfo CreatePath(const schema::StageComponent& stage);

}
