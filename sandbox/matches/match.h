#pragma once

#include <optional>
#include <string>

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// A match of two, kept in the form in which it travels. What is played is the clients' matter: the service
// keeps their game state unread, and knows whose turn it is.
class Match {
public:
    static void DefineTables(Database& db);
    static Json Formats();

    // With the caller alone in it, on the terms of the request. None for a format that does not exist.
    static std::optional<Match> Open(Call& call, const std::string& source);
    static std::optional<Match> Find(Call& call, const std::string& id);

    Json& operator[](const char* key) { return record_[key]; }
    // Takes a text of the request, under the same name or another.
    void Adopt(const char* key, const char* requestKey = nullptr);

    bool IsComplete() const { return record_["Status"] == "Complete"; }
    bool IsSeated(PlayerId player) const;
    bool IsTurnOf(PlayerId player) const;  // the first is either player's
    PlayerId Opponent() const;             // of the caller; 0 while the seat is free

    void Seat(PlayerId player);
    void Deposit(PlayerId player);
    void Say(PlayerId player, const std::string& text, std::int64_t time);
    // Clients notice a change by the time of the last move, so no two moves have the same.
    void Move();
    void End(PlayerId winner);  // 0 for a draw
    // The player who has let the time of the format pass loses. Answers whether that has happened now.
    bool Expire();

    void Save() const;
    void SaveAndTellOpponent() const;
    Json Describe() const;

private:
    Match(Call& call, Json record) : call_(&call), record_(std::move(record)) {}

    std::string Id() const { return record_["UniqueId"]; }
    void WeighRatings();

    Call* call_;
    Json record_;
};

}
