#pragma once

#include <vector>

#include "sandbox/core/call.h"

// What events and leagues have in common: rounds of a week, boards and prizes.
namespace Zedoza::Sandbox {

// Round 1 began with the week of 13 November 2023, on the given day (Monday is 0), at midnight UTC.
struct Weekly {
    int firstDay = 0;

    constexpr std::int64_t StartOf(std::int64_t round) const {
        return 1'699'833'600 + firstDay * DaySeconds + (round - 1) * WeekSeconds;
    }
    constexpr std::int64_t EndOf(std::int64_t round) const { return StartOf(round + 1); }
    constexpr std::int64_t RoundAt(std::int64_t time) const { return (time - StartOf(1)) / WeekSeconds + 1; }
    constexpr double SharePassed(std::int64_t round, std::int64_t time) const {
        return double(time - StartOf(round)) / WeekSeconds;
    }
};

// Players, or teams, with their scores. Of two with the same score the one added first stays ahead.
class Standings {
public:
    void Add(std::int64_t id, std::int64_t score);
    void AddRows(const Json& rows);  // of an id and a score each

    int PositionOf(std::int64_t id) const;  // from 0; -1 for one who is not on the board
    int Size() const { return int(entries_.size()); }
    Json Describe(std::int64_t boardId, std::int64_t ownId) const;

private:
    struct Entry {
        std::int64_t id, score;
    };
    std::vector<Entry> entries_;
};

// Gems for the positions from first to last, counted from 0. In a solo event both are the score to reach.
struct Prize {
    int first, last;
    int gems;
    const char* picture = "";
    bool isStep = false;
};

Json DescribePrizes(const std::vector<Prize>& prizes);
Json PrizeFor(const std::vector<Prize>& prizes, int position);  // null when there is none

// Whether the caller's "AdToken" is new: points count once for each.
bool SpendToken(Call& call);
void DefineSpentTokens(Database& db);

}
