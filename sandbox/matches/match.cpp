/*
 * Keeps a match for two players as one JSON record. Open makes it and Find loads it; the other
 * methods change the copy in memory, and the matches table sees nothing of that until Save or
 * SaveAndTellOpponent. Seats and ratings are different: Seat and End write those to the database
 * at once. The possible rating changes are worked out when the second player sits down, and End
 * applies the winner's.
 */
#include "sandbox/matches/match.h"

#include <algorithm>
#include <cmath>

#include "sandbox/chat/rooms.h"
#include "sandbox/core/secret.h"
#include "sandbox/core/words.h"
#include "sandbox/matches/participant.h"
#include "sandbox/services/storage.h"
#include "sandbox/social/samples.h"

namespace Zedoza::Sandbox {

namespace {

constexpr std::int64_t FastExpirySeconds = DaySeconds;
constexpr double MostRatingAtStake = 32;
// Whoever was challenged gets all this unasked, for each match and with each start.
constexpr std::size_t KeptMessages = 20;
// A serialized game gets 24 KiB, and any other adopted text 1 KiB.
constexpr std::size_t MaxGameStateBytes = 24 << 10;
constexpr std::size_t MaxTextBytes = 1 << 10;

// Zero seconds stands for a format that doesn't expire.
Json Format(const char* name, bool hasBots, std::int64_t expirySeconds = 0) {
    return {{"FormatName", name},
            {"BotsEnabled", hasBots},
            {"EnableExpiry", expirySeconds > 0},
            {"ExpirySeconds", expirySeconds}};
}

}

// Record holds the whole match, and IsComplete is stored beside it as a column of its own, so Save
// must write both. The key of seats allows a player only one seat in a match.
void Match::DefineTables(Database& db) {
    db.Define(R"(
        CREATE TABLE IF NOT EXISTS matches (UniqueId TEXT PRIMARY KEY, IsComplete BOOLEAN, Record JSON_TEXT);
        CREATE TABLE IF NOT EXISTS seats (
            PlayerId INTEGER, UniqueId TEXT, IsCleared BOOLEAN DEFAULT FALSE, PRIMARY KEY (PlayerId, UniqueId)))");
}

// Where bots are enabled, the game asks for one in a new player's first match, and two people would not meet.
Json Match::Formats() {
    return {{"Default", Format("Default", false)},
            {"Fast", Format("Fast", true, FastExpirySeconds)},
            {"Duel", Format("Duel", false)}};
}

// Answers nothing for an unknown format or negative stakes, before anything is written. Otherwise
// the creator's seat is stored already, but the match isn't until the caller saves it.
std::optional<Match> Match::Open(Call& call, const std::string& source) {
    std::string format = call.body.String("Format");
    if (format.empty()) format = "Default";
    const Json formats = Formats();
    if (!formats.contains(format) || call.body.Number("Stakes") < 0) return std::nullopt;

    // Sixteen hex digits of the secret make 64 random bits, enough to keep ids apart.
    Match match(call, {{"UniqueId", "match-" + NewSecret().substr(0, 16)},
                       {"Status", "Init"},
                       {"Source", source},
                       {"FormatName", format},
                       {"CanBeExpired", formats[format]["EnableExpiry"]},
                       {"Stakes", call.body.Number("Stakes")},
                       {"DepositedStakes", Json::object()},
                       {"Players", Json::array()},
                       {"CreatedBy", call.caller},
                       {"CreatedOn", call.now},
                       {"ActivePlayer", call.caller},
                       {"IsActiveMatch", true},
                       {"TurnCount", 0},
                       {"LastMoveOn", 0},
                       {"ChatMessages", Json::array()},
                       {"MessageCount", 0}});
    for (const char* key : {"QueueName", "GameMeta", "Difficulty", "Locale"}) match.Adopt(key);
    match.Seat(call.caller);
    return match;
}

// Each call loads its own copy, and Save replaces the whole record, so of two copies of a match
// the one saved last wins.
std::optional<Match> Match::Find(Call& call, const std::string& id) {
    const Json row = call.db.Row("SELECT Record FROM matches WHERE UniqueId = ?", id);
    if (row.is_null()) return std::nullopt;
    return Match(call, row["Record"]);
}

// Copies one text from the request into the record. The second name is for a request that calls
// the field something else.
void Match::Adopt(const char* key, const char* requestKey) {
    // Through string_view the letters are compared; two plain pointers would compare addresses.
    const bool isGameState =
        key == std::string_view("SerializedGameState") || key == std::string_view("BotNextMoveRaw");
    record_[key] =
        call_->body.String(requestKey ? requestKey : key, isGameState ? MaxGameStateBytes : MaxTextBytes);
}

bool Match::IsSeated(PlayerId player) const {
    return std::count(record_["Players"].begin(), record_["Players"].end(), player);
}

// Before the first turn is counted anyone may begin; after that only the active player moves.
bool Match::IsTurnOf(PlayerId player) const {
    return !IsComplete() && (record_["TurnCount"] == 0 || record_["ActivePlayer"] == player);
}

// The first seated player who isn't the caller, or 0 while the caller sits alone. Other methods
// take that 0 for "no opponent".
PlayerId Match::Opponent() const {
    for (const PlayerId player : record_["Players"])
        if (player != call_->caller) return player;
    return 0;
}

// The player joins the list before the fields below are derived from it: with one seated the match
// waits for a partner, with two it doesn't. A bot pays its stakes here at once.
void Match::Seat(PlayerId player) {
    call_->db.Run("INSERT INTO seats (PlayerId, UniqueId) VALUES (?, ?)", player, Id());
    Rooms::Admit(*call_, player, Id(), "GameRoom");
    record_["Players"].push_back(player);
    record_["HasQueuedForPartner"] = record_["Players"].size() == 1;
    record_["IsBotMatch"] = Samples::IsBot(player);
    if (Samples::IsBot(player)) Deposit(player);
    if (record_["Players"].size() == 2) WeighRatings();
}

// What each would win or lose, by winner. An upset moves the ratings most.
void Match::WeighRatings() {
    const std::vector<PlayerId> players = record_["Players"];
    Json outcomes;
    for (const int seat : {0, 1}) {
        const PlayerId winner = players[seat], loser = players[1 - seat];
        const int winnerRating = Participant(*call_, winner).Rating(),
                  loserRating = Participant(*call_, loser).Rating();
        // The Elo formula. Equal ratings give 32 / 2 = 16. A winner with 1000 against 1400 gains
        // 32 / 1.1, rounded to 29, and the other way round 32 / 11, rounded to 3. The loser loses
        // as much as the winner gains.
        const int gain =
            int(std::lround(MostRatingAtStake / (1 + std::pow(10, (winnerRating - loserRating) / 400.0))));
        outcomes[std::to_string(winner)]["Results"] = {
            {std::to_string(winner), {{"BaseScore", winnerRating}, {"Delta", gain}}},
            {std::to_string(loser), {{"BaseScore", loserRating}, {"Delta", -gain}}}};
    }
    record_["MatchStakes"] = std::move(outcomes);
}

void Match::Deposit(PlayerId player) {
    // Sets the amount and doesn't add to it, so a repeated deposit changes nothing. A match
    // without stakes gets no entry.
    if (const int stakes = record_["Stakes"]) record_["DepositedStakes"][std::to_string(player)] = stakes;
}

// MessageCount goes on counting when old messages are dropped: after the 21st it says 21, while
// the list holds the last 20.
void Match::Say(PlayerId player, const std::string& text, std::int64_t time) {
    if (text.empty()) return;
    record_["MessageCount"] = int(record_["MessageCount"]) + 1;
    Json& messages = record_["ChatMessages"];
    messages.push_back({{"Body", Words::Censored(text)}, {"SentBy", player}, {"SentOn", time}});
    if (messages.size() > KeptMessages) messages.erase(0);
}

// The time must grow with every move, even within one second: if the last was at 100 and it is
// still 100, this one gets 101.
void Match::Move() { record_["LastMoveOn"] = std::max(call_->now, std::int64_t(record_["LastMoveOn"]) + 1); }

// A match that hardly began counts for no rating.
void Match::End(PlayerId winner) {
    // Ending counts as a move, so the record's time advances with it.
    Move();
    record_.update({{"Status", "Complete"},
                    {"FinishedOn", call_->now},
                    {"IsActiveMatch", false},
                    {"HasQueuedForPartner", false},
                    {"WinningPlayers", Json::array({winner})}});
    // Without a winner or an opponent, or before the second turn, ratings stay as they are. Past
    // this line there are two seats, so WeighRatings has run.
    if (!winner || !Opponent() || record_["TurnCount"] < 2) return;
    // The change is added to the rating of this moment, not to BaseScore, because other matches
    // may have moved it since. A second End would add it again, which is why Expire checks
    // IsComplete first.
    for (const auto& [id, result] : record_["MatchStakes"][std::to_string(winner)]["Results"].items()) {
        Participant participant(*call_, std::stoll(id));
        participant.Rating() = int(participant.Rating()) + int(result["Delta"]);
        participant.Save();
    }
}

// A bot moves only when its opponent's game runs, so it is never late.
bool Match::Expire() {
    // The player whose turn it is has let the time run out, and the other one wins. A last move
    // exactly FastExpirySeconds ago is already too old. The result is true only if the match ended
    // here, and it still has to be saved.
    const PlayerId idler = record_["ActivePlayer"];
    if (IsComplete() || !record_["CanBeExpired"] || record_["TurnCount"] == 0 || !Opponent() ||
        Samples::IsBot(idler) || record_["LastMoveOn"] > call_->now - FastExpirySeconds)
        return false;
    record_["TimedOut"] = true;
    End(idler == call_->caller ? Opponent() : call_->caller);
    return true;
}

// Inserts the match the first time and overwrites it afterwards.
void Match::Save() const {
    call_->db.Run(
        "INSERT INTO matches VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET IsComplete = ?2, Record = ?3",
        Id(), IsComplete(), record_);
}

// Saved before the push, so that an opponent who reads the match on hearing of it finds the new
// record.
void Match::SaveAndTellOpponent() const {
    Save();
    // Before the start there is no game state to show.
    if (Opponent() && record_["Status"] != "Init") Rooms::PushUpdate(*call_, Opponent(), "Match", Id());
}

// The addresses and the room go into a copy, so they are made for each call and never stored. The
// blob depends on the match's id and not on the caller, so both players share it.
Json Match::Describe() const {
    const BlobAddress blob{.owner = 0, .name = "MatchData", .id = Id()};
    Json whole = record_;
    whole.update({{"ReadStorageURL", SignUrl(*call_, blob, "Get")},
                  {"WriteStorageURL", SignUrl(*call_, blob, "Post")},
                  {"ChatRoomConfiguration", Rooms::FindMembership(call_->db, call_->caller, Id())}});
    return whole;
}

}
