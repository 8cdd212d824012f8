/*
 * Plays the bot's side with at most one move per interval, and does nothing in a battle without a
 * bot. MakeMove tries a merge, then a placement, and only then sells or buys, so each choice can
 * count on the earlier ones having found nothing to do.
 */
#include "simulation/systems/multiplayer_bot_game_system.h"

#include <algorithm>

#include "commands/battle/tower_commands.h"
#include "player/player.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr float MoveInterval = 0.5f;  // real seconds

void MultiplayerBotGameSystem::PreUpdate() {
    const auto& players = State().playerInfos;
    const auto bot = std::ranges::find(players, BotPlayerId, &PlayerInfo::playerId);
    if (bot == players.end()) return;
    // Uses frameTime and not the step's deltaTime, as the interval is meant in real seconds.
    timeSinceMove_ += State().frameTime;
    if (timeSinceMove_ < MoveInterval) return;
    timeSinceMove_ = 0;
    MakeMove(*bot);
}

void MultiplayerBotGameSystem::MakeMove(const PlayerInfo& bot) const {
    const auto isOfBot = [](const TowerInfo& tower) { return tower.playerId == BotPlayerId; };
    if (MergeFirstPair(isOfBot, isOfBot) || PlaceBestTower(bot)) return;
    // A full board without a pair to merge would block every purchase, so a sale frees a cell for
    // a later move.
    if (bot.player->IsMergeBoardFull()) SellWorstTower(*bot.player);
    else Enqueue(BuyTowerCommand::Create(), BotPlayerId);
}

// On a free placement, or in place of a weaker tower.
bool MultiplayerBotGameSystem::PlaceBestTower(const PlayerInfo& bot) const {
    std::shared_ptr<TowerInfo> weakestPlaced, bestOnMergeBoard;
    const auto level = [](const std::shared_ptr<TowerInfo>& tower) { return tower->State()->merge_level(); };
    for (const auto& tower : State().activeTowerInfos) {
        const schema::TowerState* towerState = tower->State();
        // Has to come before any call of level(), which reads the state without a check.
        if (tower->playerId != BotPlayerId || !towerState) continue;
        if (towerState->mb_cell_index() == -1) {
            if (!weakestPlaced || level(tower) < level(weakestPlaced)) weakestPlaced = tower;
        } else if (!bestOnMergeBoard || level(tower) > level(bestOnMergeBoard)) {
            bestOnMergeBoard = tower;
        }
    }
    if (!bestOnMergeBoard) return false;

    // Only a strictly weaker tower gives way, or equal ones would change places for ever. With 2
    // and 5 placed and 3 on the board, the 3 replaces the 2, and the next move finds nothing to
    // swap.
    if (weakestPlaced && level(weakestPlaced) < level(bestOnMergeBoard)) {
        MoveTower(*bestOnMergeBoard, weakestPlaced->State()->tower_placement_index(), false);
        weakestPlaced->AddFlag(TowerInfo::Moved);
        return true;
    }
    const auto& placements = bot.player->Record().tower_placement_states();
    const auto endOfStage =
        placements.begin() + std::min<std::ptrdiff_t>(placements.size(), bot.towerPlacementInfos.size());
    const auto free = std::find_if(placements.begin(), endOfStage,
                                   [](const auto& state) { return state.placed_tower_id().empty(); });
    // With no free placement MakeMove goes on to sell or buy.
    if (free == endOfStage) return false;
    MoveTower(*bestOnMergeBoard, static_cast<std::int32_t>(free - placements.begin()), false);
    return true;
}

void MultiplayerBotGameSystem::SellWorstTower(const Player& bot) const {
    const schema::TowerState* worst = nullptr;
    // Placed towers have cell index -1 and are never sold; among equals the first goes.
    for (const schema::TowerState& tower : bot.Record().tower_states())
        if (tower.mb_cell_index() != -1 && (!worst || tower.merge_level() < worst->merge_level()))
            worst = &tower;
    if (worst) Enqueue(SellTowerCommand::Create(worst->tower_id()), BotPlayerId);
}

}
