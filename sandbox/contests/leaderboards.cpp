// Named boards of scores. Those of level and progression follow the profiles too, so that everybody is on
// them.

#include <algorithm>

#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

namespace {

constexpr int MaxSliceSize = 100;
constexpr std::size_t MaxQueries = 50;

// A board's parameters select one of its parts, in whatever order they come.
Json BoardOf(const Fields& request) {
    // nlohmann::json keeps its keys sorted, so {"b":1,"a":2} and {"a":2,"b":1} give the same key
    // for the board.
    const nlohmann::json parameters(request.Object("LeaderboardParams").Whole());
    return Json::array({request.String("LeaderboardName"), Json(parameters)});
}

// The higher the better: most boards want a high score, some a quick or a late one.
std::int64_t Merit(const std::string& board, std::int64_t score, std::int64_t now) {
    if (board.starts_with("recent_") || board == "level_attempt") return now;
    // Negated, so that 30 with a merit of -30 beats 45 with -45.
    return board == "level_complete_speed" ? -score : score;
}

Json RecordLeaderboard(Call& call) {
    for (const Fields& update : call.body.Objects("Scores")) {
        const std::int64_t score = update.LongNumber("LeaderboardScore");
        if (score < 0) return Failure(ErrorCode::Refused);
        // A player has one row on each board, which changes only when the new merit is strictly
        // higher; an equal one leaves the first entry in place.
        call.db.Run(R"(INSERT INTO scores VALUES (?1, ?2, ?3, ?4)
                       ON CONFLICT DO UPDATE SET Score = ?3, Merit = ?4 WHERE Merit < ?4)",
                    BoardOf(update), call.caller, score,
                    Merit(update.String("LeaderboardName"), score, call.now));
    }
    return Success();
}

Json Slice(Call& call, const Fields& query) {
    // Profiles count only on the board without parameters, as ?1 is compared with the key's exact
    // text. For a player with both a stored score and one from the profile, SQLite takes Score
    // from the row that gave max(Merit).
    const Json rows = call.db.Rows(R"(
        WITH entries AS (
            SELECT PlayerId, Score, Merit FROM scores WHERE Board = ?1
            UNION ALL SELECT PlayerId, Level, Level FROM profiles WHERE ?1 = '["highest_level",{}]'
            UNION ALL SELECT PlayerId, ProgressionScore, ProgressionScore FROM profiles
                      WHERE ?1 = '["progression_score",{}]')
        SELECT PlayerId, Score, max(Merit) AS Best FROM entries JOIN profiles USING (PlayerId) WHERE NOT IsDeleted
        GROUP BY PlayerId ORDER BY Best DESC, PlayerId)",
                                   BoardOf(query));
    const std::int64_t size = std::clamp(query.Number("QueryRangeSize"), 0, MaxSliceSize);
    std::int64_t first = query.Number("QueryRangeMin");
    if (query.String("QueryType") == "QueryNeighborhood") {
        const auto own = std::find_if(rows.begin(), rows.end(),
                                      [&](const Json& row) { return row["PlayerId"] == call.caller; });
        // Centres the slice on the caller but keeps it full at the end: with 52 rows, size 10 and
        // the caller at 50, min(45, 42) gives 42. A caller who isn't on the board gets the last
        // rows.
        first = std::min(own - rows.begin() - size / 2, std::ssize(rows) - size);
    }
    // Near the top the start above is negative: index 2 with size 10 gives -3.
    first = std::max<std::int64_t>(first, 0);

    Json slice = {{"PlayerIds", Json::array()}, {"Scores", Json::array()}};
    for (std::int64_t position = first; position < std::min(first + size, std::ssize(rows)); ++position) {
        slice["PlayerIds"].push_back(rows[position]["PlayerId"]);
        slice["Scores"].push_back(rows[position]["Score"]);
    }
    return slice;
}

Json QueryLeaderboards(Call& call) {
    const Json& queries = call.body.Object("Queries").Whole();
    // Each query reads its whole board, so their number is checked before the first one runs.
    if (queries.size() > MaxQueries) return Failure(ErrorCode::UnreadableRequest);
    Json slices = Json::object();
    for (const auto& [id, query] : queries.items()) slices[id] = Slice(call, Fields(query));
    return Success({{"Queries", slices}});
}

}

void AddLeaderboards(Router& router) {
    // The primary key is what ON CONFLICT in RecordLeaderboard relies on.
    router.Db().Define(R"(CREATE TABLE IF NOT EXISTS scores (
                              Board JSON_TEXT, PlayerId INTEGER, Score INTEGER, Merit INTEGER,
                              PRIMARY KEY (Board, PlayerId)))");
    router.Add("/Social", Access::Signed,
               {{"RecordLeaderboard", RecordLeaderboard}, {"Query", QueryLeaderboards}});
}

}
