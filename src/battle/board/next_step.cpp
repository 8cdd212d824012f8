/*
 * Looks for a free placement, then a waiting tower, then the means to buy, so placing goes before
 * buying.
 */
#include "battle/board/next_step.h"

#include <algorithm>

#include "commands/battle/tower_commands.h"
#include "player/player.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

NextStep FindNextStep(const Player& player) {
    const auto isFree = [](const schema::TowerPlacementState& placement) {
        return placement.placed_tower_id().empty();
    };
    const auto isWaiting = [](const schema::TowerState& tower) { return tower.mb_cell_index() != -1; };

    // Also true for a player without any placements, who is then invited to nothing.
    if (std::ranges::none_of(player.Record().tower_placement_states(), isFree)) return NextStep::None;
    if (std::ranges::any_of(player.Record().tower_states(), isWaiting)) return NextStep::Place;
    return BuyTowerCommand::CanBuy(player) ? NextStep::Buy : NextStep::None;
}

}
