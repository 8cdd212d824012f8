#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// A player's standing with the match service: rating, limit, block list, scheduled bots and invitations.
class Participant {
public:
    static void DefineTables(Database& db);

    Participant(Call& call, PlayerId player);

    Json& operator[](const char* key) { return record_[key]; }
    Json& Rating() { return record_["Scores"]["DefaultMatchmaking"]; }

    bool HasBlocked(PlayerId other) const;
    // A limit of 0 is none. It also keeps the game from scheduling bots by itself.
    bool IsAtLimit() const;
    // Removes the entry with this "UniqueId" from one of the lists, and answers it; null if there is none.
    Json Take(const char* list, const std::string& id);

    void Save() const;
    Json Describe() const;
    Json DescribeAsOpponent() const;

private:
    Json ActiveMatches() const;

    Call& call_;
    PlayerId player_;
    Json record_;
};

bool AreEstranged(Call& call, PlayerId one, PlayerId other);

}
