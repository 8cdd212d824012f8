/*
 * Builds the match service's requests; nothing is sent from here. Each function copies its
 * arguments into a JSON object under the service's keys and hands it to MatchCommand with the name
 * of the action. Two helpers supply the shared parts: AfterMove lays down the members of a move,
 * and WithExpiry adds the reminders on top when there are any. Requests that take a Match read its
 * serializedGameState, so that text must be up to date before the command is built.
 */
#include "services/social/matches/match_commands.h"

#include "services/social/transport/social_transport.h"

namespace Zedoza::Services::Social {

// Called like a function with an action's name and its members. The key strings in this file are
// the service's contract and have to keep their exact spelling.
constexpr CommandFamily MatchCommand{"Match", "MatchAction"};

static Json WithExpiry(const ExpiryNotifications& notifications, Json members) {
    // No list and an empty list differ: without a list the key is left out altogether, while an
    // empty one goes out as an empty array.
    if (!notifications) return members;
    // The reference points at the array inside members, so the loop fills the request directly.
    // Starting from Json::array() matters for an empty list, which would otherwise be sent as
    // null.
    Json& messages = members["ExpiryMessages"] = Json::array();
    for (const ExpiryNotification& notice : *notifications)
        messages.push_back({{"Delay", notice.delay},
                            {"Copy", notice.copy},
                            {"Final", notice.isFinal},
                            {"Title", notice.title}});
    return members;
}

// How each request that makes a move begins.
static Json AfterMove(const std::string& matchId, const MatchMove& move, const Json& further) {
    Json members{{"MatchId", matchId},
                 {"TurnMeta", move.turnMeta},
                 {"TurnDescription", move.turnDescription},
                 {"PushNotifText", move.push.body},
                 {"PushNotifTitle", move.push.title}};
    // On equal keys the further members would win over those above. The callers here use none of
    // these five names, and a new one should keep clear of them too.
    members.update(further);
    return members;
}

ServiceCommand RegisterForMatchesCommand(const std::string& scoreName, const std::string& queueName) {
    return MatchCommand("Register", {{"ScoreName", scoreName}, {"QueueName", queueName}});
}

// Requests without members pass the action's name alone.
ServiceCommand RefreshMatchesCommand() { return MatchCommand("RefreshMatches"); }

// Terms say what kind of match is wanted, and the search says where to look for it. The reminders
// travel with the request, so they are fixed before an opponent is known.
ServiceCommand FindMatchCommand(const MatchTerms& terms, const MatchSearch& search) {
    return MatchCommand("FindMatch", WithExpiry(terms.notifications, {{"ScoreName", search.scoreName},
                                                                      {"GameMeta", terms.gameMeta},
                                                                      {"QueueName", search.queueName},
                                                                      {"IsBotMatch", terms.isBotMatch},
                                                                      {"BotMoveFirst", search.botMoveFirst},
                                                                      {"Difficulty", terms.difficulty},
                                                                      {"Format", terms.format},
                                                                      {"IsActiveMatch", search.isActiveMatch},
                                                                      {"Stakes", terms.stakes},
                                                                      {"Locale", terms.locale}}));
}

// Names an opponent instead of a queue. The rematch and invitation IDs are sent even when empty,
// so their keys are present in each request. The locale of the terms isn't among the members;
// StartMatchCommand is where it goes out for such a match.
ServiceCommand CreateCustomMatchCommand(const MatchTerms& terms, const MatchChallenge& challenge) {
    return MatchCommand("CreateCustomMatch",
                        WithExpiry(terms.notifications, {{"OpponentPlayerId", challenge.opponentPlayerId},
                                                         {"RematchId", challenge.rematchId},
                                                         {"GameMeta", terms.gameMeta},
                                                         {"Difficulty", terms.difficulty},
                                                         {"IsBotMatch", terms.isBotMatch},
                                                         {"Source", challenge.source},
                                                         {"Format", terms.format},
                                                         {"Stakes", terms.stakes},
                                                         {"InvitationId", challenge.invitationId}}));
}

ServiceCommand ScheduleBotMatchCommand(std::int32_t secondDelay, bool requireNotCanned,
                                       std::int32_t requiredBotId) {
    return MatchCommand("ScheduleBotMatch", {{"SecondDelay", secondDelay},
                                             {"RequireNotCanned", requireNotCanned},
                                             {"RequiredBotId", requiredBotId}});
}

// ScoreName goes out as an explicit null and GameMeta as an empty string: the keys are present
// although the caller has nothing to give for them. The match is picked by its pending ID.
ServiceCommand ActivateBotMatchCommand(const std::string& pendingBotMatchId, const std::string& queueName,
                                       const std::string& botGreeting) {
    return MatchCommand("ActivateBotMatch", {{"ScoreName", nullptr},
                                             {"GameMeta", ""},
                                             {"QueueName", queueName},
                                             {"PendingBotMatchId", pendingBotMatchId},
                                             {"BotGreeting", botGreeting}});
}

// Level, difficulty and locale come from the arguments, not from the match's own fields of those
// names. The match gives only its ID and its stored text; a change made only to
// deserializedGameState doesn't reach the request.
ServiceCommand StartMatchCommand(const Match& match, const std::string& levelId, const MatchTerms& terms) {
    return MatchCommand("StartMatch", {{"MatchId", match.uniqueId},
                                       {"GameMeta", terms.gameMeta},
                                       {"LevelId", levelId},
                                       {"Difficulty", terms.difficulty},
                                       {"Locale", terms.locale},
                                       {"StoreGameStateOnMatch", true},
                                       {"SerializedGameState", match.serializedGameState}});
}

ServiceCommand PassTurnCommand(const Match& match, const MatchTurn& turn) {
    // Without a bot's answer a default one stands in, so the bot members still go out, with empty
    // texts, delays of 0 and false. That spares a second form of the request for matches between
    // people.
    const MatchPendingBotTurn bot = turn.botAnswer.value_or(MatchPendingBotTurn());
    Json members = WithExpiry(turn.expiryNotifications,
                              AfterMove(match.uniqueId, turn.move,
                                        {{"BotTurnData", turn.botAnswer ? ToJsonText(bot.newGameState) : ""},
                                         {"BotTurnDelay", bot.turnDelay},
                                         {"BotNewMoveDescription", bot.botNewMoveDescription},
                                         {"BotNextMovePNTitle", bot.botNextMovePNTitle},
                                         {"BotNextMovePNBody", bot.botNextMovePNBody},
                                         {"BotNextMoveCompleted", bot.botNextMoveCompleted},
                                         {"IsBotTurn", turn.isBotTurn},
                                         {"BotMatchCompletedText", bot.botMatchCompletedText},
                                         {"BotChatMessagePendingText", bot.botChatMessagePendingText},
                                         {"BotChatMessageSendDelay", bot.botChatMessageDelay},
                                         {"SerializedGameState", match.serializedGameState}}));
    members["NotYourTurnIsSuccess"] = true;  // a turn that is sent again has been taken already
    return MatchCommand("PassTurn", std::move(members));
}

// Stores the state without making a move, so it doesn't go through AfterMove and carries no turn
// description or push text.
ServiceCommand UpdateMatchStateCommand(const Match& match) {
    return MatchCommand("UpdateMatchState",
                        {{"MatchId", match.uniqueId}, {"SerializedGameState", match.serializedGameState}});
}

// Ends the match with a last move. An ending whose winner was never set sends NoWinner, which is 0
// and marks a draw, so a caller must fill it in for a win. Unlike PassTurnCommand it takes no
// reminders, as no further move is awaited.
ServiceCommand CompleteMatchCommand(const Match& match, const MatchEnding& ending) {
    return MatchCommand("CompleteMatch", AfterMove(match.uniqueId, ending.move,
                                                   {{"WinningPlayer", ending.winningPlayer},
                                                    {"CompleteDescription", ending.completeDescription},
                                                    {"BotChatMessagePendingText", ending.botChatMessage},
                                                    {"BotChatMessageSendDelay", ending.botChatDelay},
                                                    {"SerializedGameState", match.serializedGameState}}));
}

// Takes an ID and not a match, so no game state is sent along. Whether the concession is early is
// the caller's decision; no turn count is looked at here.
ServiceCommand ConcedeMatchCommand(const std::string& matchId, const MatchMove& move, bool isEarlyConcede) {
    return MatchCommand("ConcedeMatch", AfterMove(matchId, move, {{"IsEarlyConcede", isEarlyConcede}}));
}

// Reminders are counted from the last move, so a caller who moves the deadline passes a list that
// fits the new one. With none given, the request holds only the ID, the seconds and the reason.
ServiceCommand ExtendMatchCommand(const std::string& matchId, std::int32_t extendBy,
                                  const std::string& reason, const ExpiryNotifications& notifications) {
    return MatchCommand(
        "ExtendMatch",
        WithExpiry(notifications, {{"MatchId", matchId}, {"ExtendBy", extendBy}, {"ExtendReason", reason}}));
}

// The action is called "PostMessage", and the key "PostASBot" has a capital S; both are as the
// service's contract has them here. The time is the caller's, and an unset one goes out as 0.
ServiceCommand PostChatMessageCommand(const std::string& matchId, const MatchChatLine& line) {
    return MatchCommand("PostMessage", {{"MatchId", matchId},
                                        {"PushNotifText", line.push.body},
                                        {"PushNotifTitle", line.push.title},
                                        {"PostASBot", line.postAsBot},
                                        {"PostTime", line.timeStamp},
                                        {"MessageContents", line.messageContents}});
}

// The amount goes out as given and isn't compared with the match's stakesAmount, so the caller has
// to pass the right one.
ServiceCommand DepositStakesCommand(const std::string& matchId, std::int32_t depositAmount) {
    return MatchCommand("DepositStakes", {{"MatchId", matchId}, {"StakeDepositAmount", depositAmount}});
}

ServiceCommand RegisterForInvitationsCommand(std::int32_t secondsDelay) {
    return MatchCommand("RegisterForInvitations", {{"DelaySeconds", secondsDelay}});
}

// One pair of push texts serves the whole batch; there is no text for a single invitation.
ServiceCommand SendInvitesCommand(std::int32_t batchSize, const PushTexts& push) {
    return MatchCommand(
        "SendInvitations",
        {{"BatchSize", batchSize}, {"PushNotifText", push.body}, {"PushNotifTitle", push.title}});
}

ServiceCommand SimulateInviteCommand() { return MatchCommand("SimulateInvitation"); }

ServiceCommand SetMatchLimitCommand(std::int32_t newLimit) {
    return MatchCommand("SetMatchLimit", {{"NewMatchLimit", newLimit}});
}

// One action covers both directions: true adds the player to the list, false takes them off.
ServiceCommand UpdateBlockListCommand(std::int64_t playerId, bool isAdd) {
    return MatchCommand("UpdateBlockList", {{"TargetPlayer", playerId}, {"IsAdd", isAdd}});
}

ServiceCommand ClearRecentMatchesCommand() { return MatchCommand("ClearRecentMatches"); }

// Sends the rating itself, not a difference: to go from 1200 to 1250, pass 1250 and not 50.
ServiceCommand AdminSetELOCommand(std::int32_t newElo) {
    return MatchCommand("AdminSetELO", {{"NewELOAmount", newElo}});
}

}
