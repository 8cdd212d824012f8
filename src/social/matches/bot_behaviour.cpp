/*
 * Decides what bots say, how they move, and when they look present, and reads the settings for how
 * often they come. Greetings are drawn in one place for both matches that bots begin and running
 * ones. The presence checks compare stored Unix seconds with the given time and change nothing.
 */
#include "social/matches/bot_behaviour.h"

#include <QRandomGenerator>
#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/texts/text.h"
#include "player/features/match_game_state.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;
using namespace Services::Social;

namespace {

constexpr int Greetings = 10;
constexpr float SilentShare = 0.1f;
// A bot shows up this long before its move, and stays this long after one.
constexpr std::int32_t ArrivalSeconds = 35;
constexpr double LingerSeconds = 300;
constexpr double ThinkingSeconds = 30;

std::string DrawGreeting(const Player& player, std::int64_t botId) {
    // Two bot matches in all, or two with this bot, are enough to end the greetings.
    if (player.Record().bot_match_count() >= 2 ||
        player.GetCounterValue(SavedCounters::BotMatches(botId)) >= 2)
        return {};
    QRandomGenerator& dice = *QRandomGenerator::global();
    // The upper bound is exclusive, so the keys run from 1 to 10.
    const std::string key = Text("bot_greeting_", dice.bounded(1, Greetings + 1));
    // About one greeting in ten is left out, but not in a player's first match.
    const bool greets =
        dice.generateDouble() > SilentShare || player.GetCounterValue(SavedCounters::MatchesStarted) <= 1;
    return greets && Loc::HasKey(schema::General, key) ? Loc::alize(key) : "";
}

// Negative for a time still ahead: a move due in 20 seconds gives -20.
double SecondsSince(std::int64_t unixSeconds, DateTime now) {
    return ToSeconds(now - DateTime::FromUnixSeconds(0)) - static_cast<double>(unixSeconds);
}

}

BotFrequencyTuning BotFrequencyTuning::ParseRuntimeSettings(
    const std::map<std::string, std::string>& globalSettings) {
    const BotFrequencyTuning usual;
    const auto setting = globalSettings.find("bot_quickmatch_tuning");
    if (setting == globalSettings.end()) return usual;
    const Json tuning = TryParseJson(setting->second);
    if (!tuning.is_object()) {
        Logger("Zedoza.Game.BotFrequencyTuning")
            .Error("Failed to deserialize runtime payload, was not a dictionary");
        return usual;
    }
    // Each key has its own fallback: with only quick_play_bot_hours set to 3, the result is 3,
    // false, 25. The order must follow the fields.
    return {SafeGetInt(tuning, "quick_play_bot_hours", usual.quickplayBotHours),
            SafeGetBool(tuning, "require_human_between_bots", usual.requireHuman),
            SafeGetInt(tuning, "max_scheduled_bots", usual.maxScheduledBots)};
}

std::string BotQuipManager::GetInitialBotChat(const Player& player, const ScheduledBotMatch& scheduled) {
    return DrawGreeting(player, scheduled.opponentId);
}

void BotQuipManager::AddBotChat(const Player& player, MatchPendingBotTurn& turn, const Match& match) {
    const auto isBots = [&](const MatchUserMessage& message) {
        return message.sentBy != match.localPlayerId;
    };
    // Only an opening without a word from the other side gets a greeting.
    if (match.turnCount > 1 || std::ranges::any_of(match.chatMessages, isBots)) return;
    std::string greeting = DrawGreeting(player, match.OpponentId());
    if (greeting.empty()) return;
    turn.botChatMessagePendingText = std::move(greeting);
    // Needs turnDelay to be set already: a move after 120 seconds puts the chat at 85.
    turn.botChatMessageDelay = turn.turnDelay - ArrivalSeconds;
}

MatchPendingBotTurn BotTurnGenerator::GenerateTurn(const Match& match, schema::MatchGameState state,
                                                   std::int32_t turnScore) {
    SubmitTurn(state, match.localPlayerId, turnScore, true);
    return {.newGameState = std::move(state)};
}

bool IsBotOnlineForMatch(const Match& match, DateTime now) {
    if (!match.isBotMatch || match.IsStakesMatch()) return false;
    if (match.IsMyTurn()) return SecondsSince(match.lastMoveOn, now) < LingerSeconds && match.turnCount != 1;
    // With the move 20 seconds off this is -20 and the bot is online; at -40 only a recent move of
    // its own keeps it so.
    const double overdue = SecondsSince(match.botActsOn, now);
    return SecondsSince(match.lastBotMoveOn, now) < LingerSeconds ||
           (overdue > -ArrivalSeconds && overdue < LingerSeconds);
}

bool IsBotTurnMatchActive(const Match& match, DateTime now) {
    // Has no upper limit, so an overdue move still counts as about to happen.
    return match.isBotMatch && !match.IsMyTurn() && SecondsSince(match.botActsOn, now) > -ThinkingSeconds;
}

}
