/*
 * Declares a bot that plays for player id 2 from PreUpdate; its move helpers are const, so the
 * timer is its own only state.
 */
#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Plays the other side of a duel.
class MultiplayerBotGameSystem : public GameSystem {
public:
    static constexpr std::int64_t BotPlayerId = 2;

    using GameSystem::GameSystem;
    void PreUpdate() override;

private:
    void MakeMove(const PlayerInfo& bot) const;
    bool PlaceBestTower(const PlayerInfo& bot) const;
    void SellWorstTower(const Player& bot) const;

    float timeSinceMove_ = 0;  // real seconds
};

}
