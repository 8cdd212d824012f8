#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "services/social/matches/match.h"
#include "services/social/matches/match_participant.h"

// How often bots come, what they say, and when they seem to be there.
namespace Zedoza::Game {

class Player;

struct BotFrequencyTuning {
    std::int32_t quickplayBotHours = 6;  // after a bot match, until a quick match may be one again
    bool requireHuman = false;           // between two bots
    std::int32_t maxScheduledBots = 25;

    [[nodiscard]] static BotFrequencyTuning ParseRuntimeSettings(
        const std::map<std::string, std::string>& globalSettings);
};

// Bots greet only a player who has hardly met one.
struct BotQuipManager {
    static std::string GetInitialBotChat(
        const Player& player,
        const Services::Social::ScheduledBotMatch& scheduled);  // may be empty
    // Waits for a chat within matches.
    static void AddBotChat(const Player& player, Services::Social::MatchPendingBotTurn& turn,
                           const Services::Social::Match& match);
};

struct BotTurnGenerator {
    // The bot's move after those that the state holds.
    static Services::Social::MatchPendingBotTurn GenerateTurn(const Services::Social::Match& match,
                                                              schema::MatchGameState state,
                                                              std::int32_t turnScore);
};

bool IsBotOnlineForMatch(const Services::Social::Match& match, DateTime now);   // waits for a list of matches
bool IsBotTurnMatchActive(const Services::Social::Match& match, DateTime now);  // the bot is about to move

}
