/*
 * Keeps each player's standing as one JSON record, read whole on construction and written whole by
 * Save. Changes live in memory until then, so of two objects for one player the last one saved
 * wins. The running matches are no part of the record: they are queried whenever they are needed.
 */
#include "sandbox/matches/participant.h"

namespace Zedoza::Sandbox {

constexpr int FirstRating = 1200;

void Participant::DefineTables(Database& db) {
    db.Define(
        "CREATE TABLE IF NOT EXISTS match_participants (PlayerId INTEGER PRIMARY KEY, Record JSON_TEXT)");
}

Participant::Participant(Call& call, PlayerId player) : call_(call), player_(player) {
    record_ = call.db.Row("SELECT Record FROM match_participants WHERE PlayerId = ?", player)["Record"];
    // A player without a row gets the defaults below, in memory only until Save.
    if (!record_.is_null()) return;
    record_ = {{"PlayerId", player},
               {"MatchLimit", 0},
               {"BlockList", Json::object()},
               {"ScheduledBotMatches", Json::array()},
               {"PendingInvitations", Json::array()}};
    Rating() = FirstRating;
}

bool Participant::HasBlocked(PlayerId other) const {
    return record_["BlockList"].contains(std::to_string(other));
}

bool Participant::IsAtLimit() const {
    // With a limit of 3 this holds from the third running match on.
    return record_["MatchLimit"] > 0 && record_["MatchLimit"] <= std::ssize(ActiveMatches());
}

Json Participant::Take(const char* list, const std::string& id) {
    Json& entries = record_[list];
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
        if ((*entry)["UniqueId"] != id) continue;
        // Copied first, because erasing destroys the entry and invalidates the iterator.
        const Json taken = *entry;
        entries.erase(entry);
        return taken;
    }
    return nullptr;
}

void Participant::Save() const {
    call_.db.Run("REPLACE INTO match_participants VALUES (?, ?)", player_, record_);
}

Json Participant::ActiveMatches() const {
    Json ids = Json::array();
    for (const Json& row : call_.db.Rows(
             "SELECT UniqueId FROM matches JOIN seats USING (UniqueId) WHERE PlayerId = ? AND NOT IsComplete",
             player_))
        ids.push_back(row["UniqueId"]);
    return ids;
}

Json Participant::Describe() const {
    // A copy, so that the list of matches never gets into the stored record.
    Json whole = record_;
    whole["ActiveMatches"] = ActiveMatches();
    return whole;
}

Json Participant::DescribeAsOpponent() const {
    return {{"PlayerId", player_}, {"Scores", record_["Scores"]}};
}

// A block by either side is enough.
bool AreEstranged(Call& call, PlayerId one, PlayerId other) {
    return Participant(call, one).HasBlocked(other) || Participant(call, other).HasBlocked(one);
}

}
