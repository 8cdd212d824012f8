/*
 * Searches the participants in order; the id must belong to one of them.
 */
#include "simulation/state/game_loop_state.h"

#include <algorithm>

namespace Zedoza::Game {

const PlayerInfo& GameLoopState::GetPlayerInfo(std::int64_t playerId) const {
    return *std::ranges::find(playerInfos, playerId, &PlayerInfo::playerId);
}

}
