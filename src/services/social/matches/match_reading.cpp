// How a match is read from the service's JSON.

#include <google/protobuf/util/json_util.h>

#include "services/social/matches/match.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.Match");

// Logs the parts and gives false, so a reader can refuse a match in a single return, or after ||
// as ReadOrigin does.
bool Fail(const auto&... objection) {
    log.Error(objection...);
    return false;
}

// One bad entry refuses the whole outcome, so a result is never left out unnoticed.
std::optional<MatchOutcome> ParseOutcome(const Json& record) {
    const Json* results = SafeGetDict(record, "Results");
    if (!results) return Refuse(log, "Outcome had no results");
    MatchOutcome outcome;
    for (const auto& [key, result] : results->items()) {
        const auto player = ParseInteger<std::int64_t>(key);
        if (!player) return Refuse(log, "Failed to parse player id on result");
        if (!result.is_object()) return Refuse(log, "Failed to convert outcome per player data");
        outcome.results[*player] = {SafeGetInt(result, "BaseScore"), SafeGetInt(result, "Delta")};
    }
    return outcome;
}

// Those that may be missing.
void ReadDetails(const Json& record, Match& match) {
    // Nothing in this function can refuse the match. Match::Parse runs it first because later
    // readers rely on what it sets: ReadGameState needs serializedGameState, and ReadPendingTurn
    // needs botActsOn.
    match.turnCount = SafeGetInt(record, "TurnCount");
    match.serializedGameState = SafeGetString(record, "SerializedGameState");
    match.createdOn = SafeGetLong(record, "CreatedOn");
    match.source = SafeGetString(record, "Source");
    match.queueName = SafeGetString(record, "QueueName");
    match.invitationId = SafeGetString(record, "InvitationId");
    match.hasQueuedForPartner = SafeGetBool(record, "HasQueuedForPartner");
    match.wasSilentInvite = SafeGetBool(record, "WasSilentInvite");
    match.isRematch = SafeGetBool(record, "IsRematch");
    match.isActiveMatch = SafeGetBool(record, "IsActiveMatch");
    match.locale = SafeGetString(record, "Locale");
    match.level = SafeGetString(record, "Level");
    match.difficulty = SafeGetString(record, "Difficulty");
    match.gameMeta = SafeGetString(record, "GameMeta");
    match.canBeExpired = SafeGetBool(record, "CanBeExpired");
    // LoadRawMatchData compares this with the cached match's value to decide whether
    // OnMatchUpdated is raised.
    match.lastMoveOn = SafeGetLong(record, "LastMoveOn");
    match.lastMoveShortDescription = SafeGetString(record, "LastMoveShortDescription");
    match.lastMoveMeta = SafeGetString(record, "LastMoveMeta");
    match.playerForfeitsOn = SafeGetLong(record, "PlayerForfeitsOn");
    match.finishedOn = SafeGetLong(record, "FinishedOn");
    match.gameEndDescription = SafeGetString(record, "GameEndDescription");
    match.conceded = SafeGetBool(record, "Conceded");
    match.concededBy = SafeGetLong(record, "ConcededBy");
    match.timedOut = SafeGetBool(record, "TimedOut");
    match.isBotMatch = SafeGetBool(record, "IsBotMatch");
    match.lastBotMoveOn = SafeGetLong(record, "LastBotMoveOn");
    match.botActsOn = SafeGetLong(record, "BotActsOn");
    match.messageCount = SafeGetInt(record, "MessageCount");
    match.chatMessages = ParseEach<MatchUserMessage>(record, "ChatMessages");
}

// Has to come before the other readers that can fail, since ReadFormat, ReadGameState and
// ReadPendingTurn use uniqueId in log messages or write it into the game state.
bool ReadOrigin(const Json& record, Match& match) {
    match.uniqueId = SafeGetString(record, "UniqueId");
    if (match.uniqueId.empty()) return Fail("Failed to parse match, missing unique id");
    match.activePlayer = SafeGetLong(record, "ActivePlayer");
    match.createdBy = SafeGetLong(record, "CreatedBy");
    // The active player stands in for a missing creator: a createdBy of 0 and an activePlayer of 7
    // gives 7. If both are below 1 the match is refused. With a creator given, activePlayer itself
    // may stay below 1.
    if (match.createdBy < 1) match.createdBy = match.activePlayer;
    if (match.createdBy < 1)
        return Fail("Neither active player nor created by was set for match ", match.uniqueId);
    match.status = SafeGetString(record, "Status");
    return !match.status.empty() || Fail("Failed to parse match, no status was set");
}

bool ReadStakes(const Json& record, Match& match) {
    match.stakesAmount = SafeGetInt(record, "Stakes");
    // The key is checked first, so a null amount under an unreadable key is only logged, while one
    // under a valid player id refuses the match. Amounts of 50 for player 7 and 0 for player 8
    // store an entry for 7 alone, so an entry in depositedStakes stands for an amount above zero.
    for (const auto& [key, amount] : ObjectAt(record, "DepositedStakes").items()) {
        const auto player = ParseInteger<std::int64_t>(key);
        if (!player)
            log.Error("Failed parsing what should have been a pid in deposited stakes ", Redacted(key));
        else if (amount.is_null()) return Fail("Failed to parse match, a deposit had no amount");
        else if (!amount.is_number_integer())
            log.Error("Caught error parsing deposits, unsupported stake value ", amount.type_name());
        else if (amount > 0) match.depositedStakes[*player] = amount;
    }
    // stakes stays empty both when the record has none and when they don't parse. Either way the
    // match is kept; only the second case is logged.
    if (const Json* stakes = SafeGetDict(record, "MatchStakes")) {
        match.stakes = MatchStakes::Parse(*stakes);
        if (!match.stakes) log.Error("Failed to parse stakes");
    }
    return true;
}

bool ReadPlayers(const Json& record, Match& match) {
    const Json* players = SafeGetList(record, "Players");
    if (!players) return Fail("Failed to parse match, no players were present");
    if (players->empty()) return Fail("Failed to parse match, fewer than 1 players were present");
    match.players = SafeGetPidList(record, "Players");
    match.winningPlayers = SafeGetPidList(record, "WinningPlayers");
    // The parsed lists are compared in size with the raw ones to notice entries that gave no id.
    // If one of three players gives none, the sizes are 2 and 3 and the match is refused. A match
    // without winners passes, with 0 on both sides.
    const bool areAllIds = match.players.size() == players->size() &&
                           match.winningPlayers.size() == ListAt(record, "WinningPlayers").size();
    return areAllIds || Fail("Failed to parse match, a player id was no whole number");
}

// Serves both the read and the write url; kind only goes into the log. url is written on success
// alone.
bool ReadUrl(const Json& record, std::string_view key, std::string_view kind, Storage::StorageUrl& url) {
    const Json* member = SafeGetDict(record, key);
    if (!member) return Fail("Failed to parse match, no ", kind, " url was provided");
    const auto parsed = Storage::ParseStorageUrl(*member, false);
    if (!parsed) return Fail("Failed to parse ", kind, " storage url");
    url = *parsed;
    return true;
}

// The room is required, so whatever ChatRoomMembership::Parse turns down costs the whole match.
bool ReadChatRoom(const Json& record, Match& match) {
    const Json* member = SafeGetDict(record, "ChatRoomConfiguration");
    if (!member) return Fail("Failed to parse match - no chat settings provided");
    const auto room = ChatRoomMembership::Parse(*member);
    if (!room) return Fail("Failed to parse match - chat settings did not parse correctly");
    match.chatRoom = *room;
    return true;
}

// Rules in the record win over the known formats, so a match that brings its own is read even if
// its format name isn't among them.
bool ReadFormat(const Json& record, const Formats& formats, Match& match) {
    match.formatName = SafeGetString(record, "FormatName");
    if (match.formatName.empty()) match.formatName = GameFormatDefault;
    if (const Json* rules = SafeGetDict(record, "FormatRules")) {
        match.formatConfiguration = FormatConfiguration::Parse(*rules);
        return true;
    }
    const auto format = formats.find(match.formatName);
    if (format == formats.end())
        return Fail("Failed to parse format configuration ", match.formatName, " for match ", match.uniqueId);
    // This is a copy, so Describe is called on the match's own configuration and leaves the shared
    // entry in formats alone.
    match.formatConfiguration = format->second;
    match.formatConfiguration.Describe();
    return true;
}

bool ReadGameState(Match& match) {
    // A match without a game state is still whole; deserializedGameState then has no value, which
    // users of the match have to allow for.
    if (match.serializedGameState.empty()) return true;
    // The state is wrapped twice: the field is JSON text whose value is a string, and that string
    // is the message's own JSON. The first step takes off the outer quotes and escapes, the second
    // fills the message. A bare object in the field is refused, since it isn't a string.
    const Json text = TryParseJson(match.serializedGameState);
    // Created before the parse so that it can be filled in place. If that fails, the half-filled
    // state goes away with the match, because Match::Parse then returns null.
    schema::MatchGameState& state = match.deserializedGameState.emplace();
    if (!text.is_string() ||
        !google::protobuf::util::JsonStringToMessage(text.get<std::string>(), &state).ok())
        return Fail("Caught exception deserializing inline match state ",
                    Redacted(match.serializedGameState));
    if (!state.match_id().empty() && state.match_id() != match.uniqueId)
        log.Error("Parsing Match - deseriailized game state had a match Id that was set: ",
                  Redacted(state.match_id()), ", but differs from this match id: ", match.uniqueId,
                  " overwriting deserialized ID, this shouldn't happen");
    // Set on each successful read, whether the state had no id, the same one or another, so both
    // agree from here on.
    state.set_match_id(match.uniqueId);
    return true;
}

bool ReadPendingTurn(const Json& record, Match& match) {
    // This field alone decides whether there is a pending turn. When it is empty the match is
    // still whole, and the other fields of the turn aren't read.
    const std::string move = SafeGetString(record, "BotNextMoveRaw");
    if (move.empty()) return true;
    match.pendingTurn = {.happensOn = match.botActsOn,
                         .botNewMoveDescription = SafeGetString(record, "BotNewMoveDescription"),
                         .botNextMovePNTitle = SafeGetString(record, "BotNextMovePNTitle"),
                         .botNextMovePNBody = SafeGetString(record, "BotNextMovePNBody"),
                         .botNextMoveCompleted = SafeGetBool(record, "BotNextMoveCompleted"),
                         .botMatchCompletedText = SafeGetString(record, "BotMatchCompletedText"),
                         .botChatMessagePendingText = SafeGetString(record, "BotMatchChatText"),
                         .botMatchChatSendTime = SafeGetLong(record, "BotMatchChatSendTime")};
    schema::MatchGameState& state = match.pendingTurn->newGameState;
    // Unlike serializedGameState, the move is the message's JSON itself, without a string around
    // it, so it needs one parse only.
    if (!google::protobuf::util::JsonStringToMessage(move, &state).ok()) {
        log.Error("Caught exception parsing pending bot move ", Redacted(move));
        return Fail("Failed to parse pending turn");
    }
    state.set_match_id(match.uniqueId);
    return true;
}

}

// Refuses nothing: a field that is missing gets its getter's fallback. expiryReminders comes from
// the key ExpiryNotifications, while the manager's own list is read from ExpiryReminders.
FormatConfiguration FormatConfiguration::Parse(const Json& record) {
    return {.formatName = SafeGetString(record, "FormatName"),
            .botsEnabled = SafeGetBool(record, "BotsEnabled"),
            .botsDefaulted = SafeGetBool(record, "BotsDefaulted"),
            .disableELO = SafeGetBool(record, "DisableELO"),
            .enableExpiry = SafeGetBool(record, "EnableExpiry"),
            .expirySeconds = SafeGetInt(record, "ExpirySeconds"),
            .expiryReminders = SafeGetIntList(record, "ExpiryNotifications"),
            .gracePeriod = SafeGetInt(record, "GracePeriod")};
}

// The data has two levels: each key is a winner's player id, and its outcome holds a result per
// player. A Delta of 10 under player 7 in the outcome of winner 7 ends up in results[7] of
// outcomes[7]. One bad entry on either level refuses all the stakes, and ReadStakes then keeps the
// match without them.
std::optional<MatchStakes> MatchStakes::Parse(const Json& record) {
    MatchStakes stakes;
    for (const auto& [key, value] : record.items()) {
        const auto winner = ParseInteger<std::int64_t>(key);
        if (!winner) return Refuse(log, "Failed to parse player id on outcome");
        if (!value.is_object()) return Refuse(log, "Failed to convert outcome to dictionary");
        const auto outcome = ParseOutcome(value);
        if (!outcome) return Refuse(log, "Failed to parse outcome");
        stakes.outcomes[*winner] = *outcome;
    }
    return stakes;
}

// Gives a value for any record. The optional return type matches the other types that are handed
// to ParseEach.
std::optional<MatchUserMessage> MatchUserMessage::Parse(const Json& record) {
    return MatchUserMessage{SafeGetString(record, "Body"), SafeGetLong(record, "SentOn"),
                            SafeGetLong(record, "SentBy")};
}

// Reads into a local match and hands out only a whole one, so callers get either null or a match
// that passed each reader.
std::shared_ptr<Match> Match::Parse(const Json& record, const Formats& formats, std::int64_t localPlayerId) {
    Match match{.localPlayerId = localPlayerId};
    ReadDetails(record, match);
    // The chain stops at the first reader that fails, so the later ones can count on what the
    // earlier ones have set. Keep that in mind when moving or adding a reader.
    const bool isWhole =
        ReadOrigin(record, match) && ReadStakes(record, match) && ReadPlayers(record, match) &&
        ReadUrl(record, "ReadStorageURL", "read", match.readStorageURL) &&
        ReadUrl(record, "WriteStorageURL", "write", match.writeStorageURL) && ReadChatRoom(record, match) &&
        ReadFormat(record, formats, match) && ReadGameState(match) && ReadPendingTurn(record, match);
    if (!isWhole) return nullptr;

    // While a bot has the turn, botActsOn has to say when it acts. If that is below 1 no bot move
    // is due and the match would stand still, so the turn goes to the local player. Only this
    // parsed copy is changed; nothing is sent to the service.
    if (match.isBotMatch && match.IsInProgress() && !match.IsMyTurn() && match.botActsOn < 1) {
        log.Error("Bot failed to pass turn back for some reason, patching up by forcing the turn back to us");
        match.activePlayer = localPlayerId;
    }
    return std::make_shared<Match>(std::move(match));
}

}
