#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/social/matches/match.h"
#include "services/transport/service_command.h"

// The requests of the match service. Delays are seconds; push texts go to the other player.
namespace Zedoza::Services::Social {

// What the service tells a player who lets a match lie.
struct ExpiryNotification {
    std::int32_t delay = 0;  // after the last move
    std::string copy;
    bool isFinal = false;  // the match has expired
    std::string title;
};
using ExpiryNotifications = std::optional<std::vector<ExpiryNotification>>;  // none: not sent at all

// What a player asks of a new match.
struct MatchTerms {
    std::string format = std::string(GameFormatDefault);
    std::int32_t stakes = 0;
    std::string difficulty;
    std::string locale;
    bool isBotMatch = false;
    std::string gameMeta;
    ExpiryNotifications notifications;
};

struct MatchSearch {
    std::string scoreName;
    std::string queueName;
    bool botMoveFirst = false;
    bool isActiveMatch = true;
};

struct MatchChallenge {
    std::int64_t opponentPlayerId = 0;
    std::string source;
    std::string rematchId;
    std::string invitationId;
};

struct PushTexts {
    std::string title;
    std::string body;
};

struct MatchMove {
    std::string turnDescription;
    std::string turnMeta;
    PushTexts push;
};

struct MatchTurn {
    MatchMove move;
    bool isBotTurn = false;
    std::optional<MatchPendingBotTurn> botAnswer;
    ExpiryNotifications expiryNotifications;
};

struct MatchEnding {
    std::int64_t winningPlayer = NoWinner;
    std::string completeDescription;
    MatchMove move;
    std::string botChatMessage;
    std::int32_t botChatDelay = 0;
};

struct MatchChatLine {
    std::string messageContents;
    PushTexts push;
    bool postAsBot = false;
    std::int64_t timeStamp = 0;
};

// --- Finding and making matches
ServiceCommand RegisterForMatchesCommand(const std::string& scoreName, const std::string& queueName);
ServiceCommand RefreshMatchesCommand();
ServiceCommand FindMatchCommand(const MatchTerms& terms, const MatchSearch& search);
ServiceCommand CreateCustomMatchCommand(const MatchTerms& terms, const MatchChallenge& challenge);
ServiceCommand ScheduleBotMatchCommand(std::int32_t secondDelay, bool requireNotCanned,
                                       std::int32_t requiredBotId);
ServiceCommand ActivateBotMatchCommand(const std::string& pendingBotMatchId, const std::string& queueName,
                                       const std::string& botGreeting);

// --- Playing one. Those that take a match send its state as it was last stored.
ServiceCommand StartMatchCommand(const Match& match, const std::string& levelId, const MatchTerms& terms);
ServiceCommand PassTurnCommand(const Match& match, const MatchTurn& turn);
ServiceCommand UpdateMatchStateCommand(const Match& match);
ServiceCommand CompleteMatchCommand(const Match& match, const MatchEnding& ending);
ServiceCommand ConcedeMatchCommand(const std::string& matchId, const MatchMove& move, bool isEarlyConcede);
ServiceCommand ExtendMatchCommand(const std::string& matchId, std::int32_t extendBy,
                                  const std::string& reason, const ExpiryNotifications& notifications);
ServiceCommand PostChatMessageCommand(const std::string& matchId, const MatchChatLine& line);
ServiceCommand DepositStakesCommand(const std::string& matchId, std::int32_t depositAmount);

// --- The player's standing
ServiceCommand RegisterForInvitationsCommand(std::int32_t secondsDelay);
ServiceCommand SendInvitesCommand(std::int32_t batchSize, const PushTexts& push);
ServiceCommand SimulateInviteCommand();
ServiceCommand SetMatchLimitCommand(std::int32_t newLimit);
ServiceCommand UpdateBlockListCommand(std::int64_t playerId, bool isAdd);
ServiceCommand ClearRecentMatchesCommand();
ServiceCommand AdminSetELOCommand(std::int32_t newElo);

}
