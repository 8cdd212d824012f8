#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"
#include "schema/player/match_game_state.pb.h"
#include "services/social/chat/chat_records.h"
#include "services/storage/signed_urls.h"

// A match of two players who take turns, as the service holds it. Times are Unix seconds.
namespace Zedoza::Services::Social {

inline constexpr std::string_view MatchStatus_Init = "Init";
inline constexpr std::string_view MatchStatus_InProgress = "InProgress";
inline constexpr std::string_view MatchStatus_Complete = "Complete";

inline constexpr std::string_view GameFormatDefault = "Default";
inline constexpr std::string_view GameFormatFast = "Fast";
inline constexpr std::string_view GameFormatDuel = "Duel";

inline constexpr std::int64_t NoWinner = 0;  // among the winners it marks a draw
inline constexpr std::int64_t NoPlayer = -1;

// The rules of one kind of match.
struct FormatConfiguration {
    std::string formatName;
    bool botsEnabled = false;
    bool botsDefaulted = false;
    bool disableELO = false;
    bool enableExpiry = false;
    std::int32_t expirySeconds = 0;             // after the last move
    std::vector<std::int32_t> expiryReminders;  // the same
    std::int32_t gracePeriod = 0;

    [[nodiscard]] static FormatConfiguration Parse(const Json& record);
    void Describe() const;  // to the log
};
using Formats = std::map<std::string, FormatConfiguration, std::less<>>;

// The game plays for a bot: it leaves the bot's answer with the service and passes it when it is due.
struct MatchPendingBotTurn {
    std::int64_t happensOn = 0;
    std::int32_t turnDelay = 0;  // seconds; the delays only go out, the times only come back
    schema::MatchGameState newGameState;
    std::string botNewMoveDescription;
    std::string botNextMovePNTitle;
    std::string botNextMovePNBody;
    bool botNextMoveCompleted = false;  // it ends the match
    std::string botMatchCompletedText;
    std::string botChatMessagePendingText;
    std::int32_t botChatMessageDelay = 0;
    std::int64_t botMatchChatSendTime = 0;

    bool HasChat() const { return !botChatMessagePendingText.empty() && botMatchChatSendTime >= 1; }
};

// What a result does to the players' ratings.
struct MatchOutcomePerPlayer {
    std::int32_t baseScore = 0;
    std::int32_t delta = 0;
};
struct MatchOutcome {
    std::map<std::int64_t, MatchOutcomePerPlayer> results;  // by player
};
struct MatchStakes {
    std::map<std::int64_t, MatchOutcome> outcomes;  // by winner

    [[nodiscard]] static std::optional<MatchStakes> Parse(const Json& record);
};

struct MatchUserMessage {
    std::string body;
    std::int64_t sentOn = 0;
    std::int64_t sentBy = 0;

    [[nodiscard]] static std::optional<MatchUserMessage> Parse(const Json& record);
};

// Each reply brings a new record: hold the shared pointer, and look the match up again after a wait.
struct Match {
    std::string uniqueId;
    std::int64_t localPlayerId = 0;
    std::string status;
    std::vector<std::int64_t> players;  // in the order of their seats
    std::int64_t activePlayer = 0;
    std::int32_t turnCount = 0;
    std::optional<schema::MatchGameState> deserializedGameState;
    std::string serializedGameState;
    std::optional<schema::MatchGameState> practiceState;  // of a match that the service never hears of

    // --- How it came about
    std::int64_t createdBy = 0;
    std::int64_t createdOn = 0;
    std::string source;  // "random", "invitation", "rematch"
    std::string queueName;
    std::string invitationId;
    bool hasQueuedForPartner = false;
    bool wasSilentInvite = false;
    bool isRematch = false;
    bool isActiveMatch = false;

    // --- Its terms
    std::string formatName;
    FormatConfiguration formatConfiguration;
    std::string locale;
    std::string level;
    std::string difficulty;
    std::string gameMeta;
    bool canBeExpired = false;
    std::int32_t stakesAmount = 0;                         // gems that each player buys in with
    std::map<std::int64_t, std::int64_t> depositedStakes;  // by player, above 0
    std::optional<MatchStakes> stakes;

    // --- The last move, and the end
    std::int64_t lastMoveOn = 0;
    std::string lastMoveShortDescription;
    std::string lastMoveMeta;
    std::int64_t playerForfeitsOn = 0;
    std::int64_t finishedOn = 0;
    std::vector<std::int64_t> winningPlayers;
    std::string gameEndDescription;
    bool conceded = false;
    std::int64_t concededBy = 0;
    bool timedOut = false;

    // --- A bot as the opponent
    bool isBotMatch = false;
    std::int64_t lastBotMoveOn = 0;
    std::int64_t botActsOn = 0;  // 0: no turn is pending
    std::optional<MatchPendingBotTurn> pendingTurn;
    bool isBotTurnActive = false;  // the game has announced it

    // --- Its chat and its storage
    std::int32_t messageCount = 0;
    std::vector<MatchUserMessage> chatMessages;
    ChatRoomMembership chatRoom;
    Storage::StorageUrl readStorageURL;
    Storage::StorageUrl writeStorageURL;

    // Null, and an error line, for a record that can't be used.
    [[nodiscard]] static std::shared_ptr<Match> Parse(const Json& record, const Formats& formats,
                                                      std::int64_t localPlayerId);

    bool IsInProgress() const { return status == MatchStatus_InProgress; }
    bool IsComplete() const { return status == MatchStatus_Complete; }
    bool IsMyTurn() const { return activePlayer == localPlayerId; }
    std::int64_t OpponentId() const;  // or NoPlayer
    bool HasWon(std::int64_t playerId) const;
    bool WasDraw() const { return HasWon(NoWinner); }
    bool WasCancelled() const { return conceded && turnCount < 2; }

    bool IsPractice() const { return practiceState.has_value(); }
    bool IsFastMatch() const { return formatName == GameFormatFast; }
    bool IsDuelMatch() const { return formatName == GameFormatDuel; }
    bool IsStakesMatch() const { return stakesAmount > 0; }
    // Waits for a list of matches.
    bool IsClassicMatch() const { return Mode() == "normal"; }
    std::string_view Mode() const;
    std::string_view ModeStatString() const;  // waits for statistics of matches
    std::string GetLeagueActionKey() const;
    // Waits for matches of words.
    std::string GetMatchLocale() const { return locale.empty() ? "en-US" : locale; }

    bool HasCurrentPlayerDepositedStakes() const;
    bool HasOpponentDepositedStakes() const;
    const MatchOutcome* GetOutcome(std::int64_t winningPlayer) const;  // or null; waits for a list of matches

    // Waits for a list of matches.
    std::int32_t MatchExpiresSeconds() const { return formatConfiguration.expirySeconds; }
    std::int32_t SecondsTillExpires(DateTime now) const;  // the largest number for one that doesn't expire
    void FullDescribe() const;                            // to the log; waits for developers' tools
};

// A bot's answer travels as the state's JSON; a match's own state is that text written once more as JSON.
std::string ToJsonText(const schema::MatchGameState& state);
std::string SerializeGameState(const schema::MatchGameState& state);

}
