/*
 * Supplies the default score table, with a single entry of 1200, and builds a JSON snapshot of a
 * player's progress from the record and the balances at the given time. Coins go out as text.
 */
#include "player/rules/matchmaking.h"

#include <nlohmann/json.hpp>

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

std::map<std::string, std::int32_t> GetDefaultMatchmakingScores() {
    return {{std::string(DefaultMatchMakingScore), 1200}};
}

Json GenerateMetadata(const Player& player, DateTime time) {
    return {{"ProgressionScore", player.GetResourceValue(KnownETs::ScoreCurrency, time, true)},
            {"Coins", std::to_string(player.GetCoins(time))},
            {"LevelsCompleted", player.Record().highest_level_completed()},
            {"WordsSubmitted", player.Record().player_history().total_words_found()}};
}

}
