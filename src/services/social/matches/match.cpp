/*
 * Answers questions about a match from the fields of its record: who the opponent is, which mode
 * it counts as, who has paid in, what a result does to ratings and how long is left. These methods
 * are const and keep nothing between calls. Two free functions at the end turn a game state into
 * text.
 */
#include "services/social/matches/match.h"

#include <algorithm>
#include <google/protobuf/util/json_util.h>
#include <limits>

#include "common/texts/text.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

static const Logger log("Zedoza.Services.Social.Match");

void FormatConfiguration::Describe() const {
    log.Info("Match Format Details. Name: ", formatName, ", Bots Enabled: ", botsEnabled,
             ", Expiry Enabled: ", enableExpiry, ", Expiry Notifs: ", expiryReminders.size(),
             ", Expiry Length: ", expirySeconds, ", Grace Period: ", gracePeriod);
}

// Takes the first seat that isn't the local player's: seats 7 and 9 with local player 7 give 9. A
// lone local player gives NoPlayer.
std::int64_t Match::OpponentId() const {
    for (const std::int64_t player : players)
        if (player != localPlayerId) return player;
    return NoPlayer;
}

bool Match::HasWon(std::int64_t playerId) const { return std::ranges::count(winningPlayers, playerId) > 0; }

// The order decides: a fast match with stakes is "fast", not "challenge".
std::string_view Match::Mode() const {
    if (IsFastMatch()) return "fast";
    if (IsDuelMatch()) return "duel";
    if (IsPractice()) return "practice";
    return IsStakesMatch() ? "challenge" : "normal";
}

std::string_view Match::ModeStatString() const {
    const std::string_view mode = Mode();
    if (mode == "fast") return "lightning";
    if (mode == "challenge") return "challenges";
    return mode == "normal" ? "classic" : mode;
}

// A hard match for 50 gems in the default format gives "WinHardStakesMatch50"; a hard fast one
// without stakes gives "WinHardMatchFast".
std::string Match::GetLeagueActionKey() const {
    return Text("Win", IsPractice() ? "Practice" : "", difficulty, IsStakesMatch() ? "Stakes" : "", "Match",
                IsFastMatch() ? "Fast" : "", IsDuelMatch() ? "Duel" : "",
                IsStakesMatch() ? Text(stakesAmount) : "");
}

bool Match::HasCurrentPlayerDepositedStakes() const {
    return IsStakesMatch() && depositedStakes.contains(localPlayerId);
}

bool Match::HasOpponentDepositedStakes() const {
    // Compares all deposits with the local player's own, 0 or 1: one deposit of their own gives 1
    // > 1, false; a second player's makes it 2 > 1.
    return IsStakesMatch() && depositedStakes.size() > depositedStakes.count(localPlayerId);
}

// The pointer leads into this match's stakes, so it mustn't outlive the match. Practice returns
// null without an error line, as it has no ratings to settle.
const MatchOutcome* Match::GetOutcome(std::int64_t winningPlayer) const {
    const auto none = [](const char* reason) {
        log.Error(reason);
        return nullptr;
    };
    if (!IsComplete()) return none("Watch was not complete");
    if (IsPractice()) return nullptr;
    if (!stakes) return none("Stakes did not exist");
    if (winningPlayers.empty()) return none("No winning players");
    const auto outcome = stakes->outcomes.find(winningPlayer);
    if (outcome == stakes->outcomes.end()) return none("Stakes had no outcome for winning player");
    return &outcome->second;
}

std::int32_t Match::SecondsTillExpires(DateTime now) const {
    using Limits = std::numeric_limits<std::int32_t>;
    if (!canBeExpired || turnCount < 1 || players.size() < 2 || IsComplete()) return Limits::max();
    // A last move at 1000 with 600 seconds allowed leaves 300 at 1300, and -100 at 1700. Clamping
    // comes before the cast, because converting a double outside the integer's range is undefined.
    const double seconds = static_cast<double>(lastMoveOn) + MatchExpiresSeconds() -
                           ToSeconds(now - DateTime::FromUnixSeconds(0));
    return static_cast<std::int32_t>(std::clamp<double>(seconds, Limits::min(), Limits::max()));
}

void Match::FullDescribe() const {
    log.Error("Describing ", uniqueId);
    log.Error("Created by ", createdBy);
    log.Error("Is bot match ? ", isBotMatch);
    log.Error("Active player ", activePlayer);
    log.Error("Bot moves on ", botActsOn);
}

std::string ToJsonText(const schema::MatchGameState& state) {
    std::string text;
    (void)google::protobuf::util::MessageToJsonString(state, &text);  // fails only for kinds it doesn't have
    return text;
}

std::string SerializeGameState(const schema::MatchGameState& state) { return Json(ToJsonText(state)).dump(); }

}
