/*
 * Keeps the seats, scores and turns of a match in its state and finds the winner from the seats'
 * totals.
 */
#include "player/features/match_game_state.h"

#include <algorithm>

#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "schema/player/match_game_state.pb.h"

namespace Zedoza::Game {

void AddPlayer(schema::MatchGameState& state, std::int64_t playerId) {
    if (std::ranges::count(state.players(), playerId, &schema::MatchGamePlayer::player_id) == 0)
        state.add_players()->set_player_id(playerId);
}

void SubmitTurn(schema::MatchGameState& state, std::int64_t localPlayerId, std::int32_t score,
                bool isBotTurn) {
    auto& seats = *state.mutable_players();
    const auto seat = std::ranges::find_if(seats, [&](const schema::MatchGamePlayer& seated) {
        // With seats 7 and 9 and 7 as the local player, a bot's turn finds 9 and any other turn
        // finds 7.
        return (seated.player_id() != localPlayerId) == isBotTurn;
    });
    if (seat == seats.end()) return;
    // The sum is made in 64 bits, so it can't overflow before Saturate gets it.
    seat->set_score(Saturate(std::int64_t{seat->score()} + score));

    schema::MatchGameStateTurn& turn = *state.add_turns();
    turn.set_player_id(seat->player_id());
    turn.set_score(score);
    *turn.mutable_played_at() = ToTimestamp(GameTime::Now());
}

std::int64_t GetWinningPlayer(const schema::MatchGameState& state) {
    const auto& seats = state.players();
    const auto best = std::ranges::max_element(seats, {}, &schema::MatchGamePlayer::score);
    // The test for no seats must come first, as there is no best score to read then. Scores of 5,
    // 5 and 3 are a tie; 5, 3 and 3 are not.
    if (best == seats.end() || std::ranges::count(seats, best->score(), &schema::MatchGamePlayer::score) > 1)
        return 0;
    return best->player_id();
}

}
