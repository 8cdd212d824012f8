#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "services/social/matches/match.h"

// The score sheet of a match, on its way into the match's record.
namespace Zedoza::Game {

using Services::Social::Match;

// A seat for each player, and no turn yet.
schema::MatchGameState CreateMatchGameState(const Match& match);

// What the next request about the match will send. False for the state of another match.
bool StoreMatchData(Match& match, const schema::MatchGameState& state);

// Takes a free seat, or adds one.
void AddPlayerToMatch(Match& match, std::int64_t playerId);

// Gives the seats that belong to no player of the match to the players without one.
void ReconcileMatchData(const Match& match, schema::MatchGameState& state);

// Keeps the state of a match's current turn for a quarter of an hour.
class GameStateCache {
public:
    void CacheGameState(const Match& match, schema::MatchGameState state);
    const schema::MatchGameState* GetCachedGameState(const Match& match) const;  // or null
    // Waits for a list of matches, like the next.
    bool HasCachedGameState(const Match& match) const { return GetCachedGameState(match) != nullptr; }
    bool InvalidateCachedState(const Match& match) { return records_.erase(KeyOf(match)) > 0; }

private:
    using Key = std::pair<std::string, std::int32_t>;
    struct GameStateCacheRecord {
        schema::MatchGameState gameState;
        DateTime cachedOn;
    };

    static Key KeyOf(const Match& match) { return {match.uniqueId, match.turnCount}; }

    std::map<Key, GameStateCacheRecord> records_;
};

}
