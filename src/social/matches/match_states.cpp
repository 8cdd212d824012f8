/*
 * Builds, repairs, stores and caches the state of a match. StoreMatchData refuses a state that
 * carries another match's ID, and AddPlayerToMatch edits a copy and puts it back through that
 * check. ReconcileMatchData changes the given state in place and leaves storing it to the caller.
 * The cache is keyed by match ID and turn count, so a new turn misses the entry of the turn
 * before.
 */
#include "social/matches/match_states.h"

#include <algorithm>

#include "player/features/match_game_state.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.GameMatchManager");

constexpr std::chrono::seconds GameStateCacheSeconds{900};

static schema::MatchGamePlayer* FindSeat(schema::MatchGameState& state, std::int64_t playerId) {
    for (schema::MatchGamePlayer& seat : *state.mutable_players())
        if (seat.player_id() == playerId) return &seat;
    return nullptr;
}

schema::MatchGameState CreateMatchGameState(const Match& match) {
    schema::MatchGameState state;
    state.set_match_id(match.uniqueId);
    for (const std::int64_t playerId : match.players) AddPlayer(state, playerId);
    return state;
}

bool StoreMatchData(Match& match, const schema::MatchGameState& state) {
    if (match.uniqueId != state.match_id()) {
        log.Error("Tried to save a match and the unique IDs did not match. Match data ", match.uniqueId,
                  " State data ", state.match_id());
        return false;
    }
    // Both forms are written together; setting one alone would let the sent state and the readable
    // one drift apart.
    match.serializedGameState = SerializeGameState(state);
    match.deserializedGameState = state;
    return true;
}

void AddPlayerToMatch(Match& match, std::int64_t playerId) {
    if (!match.deserializedGameState) return;
    schema::MatchGameState state = *match.deserializedGameState;
    if (FindSeat(state, playerId)) return;
    if (schema::MatchGamePlayer* free = FindSeat(state, NoPlayer)) free->set_player_id(playerId);
    else AddPlayer(state, playerId);
    StoreMatchData(match, state);
}

void ReconcileMatchData(const Match& match, schema::MatchGameState& state) {
    if (match.IsPractice() || match.players.size() < 2 || match.status == MatchStatus_Init ||
        std::ssize(match.players) != state.players_size())
        return;

    std::map<std::int64_t, schema::MatchGamePlayer*> strangers;
    for (schema::MatchGamePlayer& seat : *state.mutable_players()) strangers[seat.player_id()] = &seat;
    std::vector<std::int64_t> missing;
    // With players {1, 2} and seats {1, 9}, erasing leaves 9 as the stranger and 2 as missing, so
    // seat 9 is given to player 2.
    for (const std::int64_t playerId : match.players)
        if (!strangers.erase(playerId)) missing.push_back(playerId);
    if (strangers.empty()) return;
    if (missing == match.players)
        log.Error("Couldn't find _any_ players - this should never happen basically");
    if (strangers.size() != missing.size()) return;

    log.Error("Reconciling players ", strangers.size(), " - ", missing.size());
    // Strangers come in ascending ID order and missing players in match order; equal counts keep
    // the iterator within range.
    for (auto playerId = missing.begin(); const auto& [strangerId, seat] : strangers) {
        log.Error("Remapping ", strangerId, " to ", *playerId);
        seat->set_player_id(*playerId++);
    }
}

void GameStateCache::CacheGameState(const Match& match, schema::MatchGameState state) {
    state.set_match_id(match.uniqueId);
    records_[KeyOf(match)] = {std::move(state), GameTime::Now()};
}

const schema::MatchGameState* GameStateCache::GetCachedGameState(const Match& match) const {
    const auto found = records_.find(KeyOf(match));
    if (found == records_.end()) return nullptr;
    const auto& [gameState, cachedOn] = found->second;
    // An expired record gives null but stays in the map. The returned pointer looks into the map,
    // so it must not be kept past an invalidation.
    return GameTime::Now() - cachedOn < GameStateCacheSeconds ? &gameState : nullptr;
}

}
