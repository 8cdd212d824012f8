#pragma once

#include <cstdint>

namespace schema {
class MatchGameState;
}

namespace Zedoza::Game {

// With a score of 0, unless the player has a seat already.
void AddPlayer(schema::MatchGameState& state, std::int64_t playerId);

// The local player's turn or, for a bot's turn, the opponent's. Nothing happens when that one has no seat.
void SubmitTurn(schema::MatchGameState& state, std::int64_t localPlayerId, std::int32_t score,
                bool isBotTurn);

// 0 for a tie.
std::int64_t GetWinningPlayer(const schema::MatchGameState& state);

}
