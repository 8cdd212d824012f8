/*
 * Ranks scores, turns boards and prizes into the JSON that clients get, and lets a player's token
 * count once. Entries are kept sorted as they are added, so an entry's index is its position, the
 * number by which PrizeFor finds a prize. The table of spent tokens has to be defined before
 * SpendToken is called.
 */
#include "sandbox/contests/standings.h"

#include <algorithm>
#include <ranges>

#include "sandbox/social/profiles.h"

namespace Zedoza::Sandbox {

void Standings::Add(std::int64_t id, std::int64_t score) {
    score = std::min<std::int64_t>(score, INT32_MAX);  // as clients hold it
    // upper_bound finds the place after equal scores: 70 added to 90, 70, 50 goes to index 2.
    entries_.insert(std::ranges::upper_bound(entries_, score, std::greater(), &Entry::score), {id, score});
}

void Standings::AddRows(const Json& rows) {
    for (const Json& row : rows) Add(row.front(), row.back());
}

int Standings::PositionOf(std::int64_t id) const {
    const auto entry = std::ranges::find(entries_, id, &Entry::id);
    return entry == entries_.end() ? -1 : int(entry - entries_.begin());
}

Json Standings::Describe(std::int64_t boardId, std::int64_t ownId) const {
    Json scores = Json::array();
    for (const auto& [id, score] : entries_ | std::views::take(MaxProfilesAtOnce))
        scores.push_back({{"PlayerId", id}, {"Score", score}});
    // The position counts the whole board, so it can lie beyond the scores listed.
    return {{"EventId", boardId}, {"Scores", scores}, {"MyPosition", PositionOf(ownId)}};
}

static Json Describe(const Prize& prize) {
    const Json gems = {{"grantType", "ResourceGrant"},
                       {"grantSubjectId", "e_premium_currency"},
                       {"grantAmount", prize.gems}};
    return {{"ThresholdType", 0},
            {"StartThreshold", prize.first},
            {"EndThreshold", prize.last},
            {"Presentation", prize.picture},
            // Of the steps of a solo event, the game announces only those that have this set.
            {"Rewards", {{"HideQuantity", prize.isStep}, {"Grants", Json::array({gems})}}}};
}

Json DescribePrizes(const std::vector<Prize>& prizes) {
    Json tiers = Json::array();
    for (const Prize& prize : prizes) tiers.push_back(Describe(prize));
    return {{"Tiers", tiers}};
}

Json PrizeFor(const std::vector<Prize>& prizes, int position) {
    for (const Prize& prize : prizes)
        if (prize.first <= position && position <= prize.last) return Describe(prize);
    return nullptr;
}

bool SpendToken(Call& call) {
    const std::string token = call.body.String("AdToken");
    if (token.empty()) throw UnreadableRequest();
    // A token that this player has already used runs into the primary key and adds no row, so the
    // result is false; another player can still use the same one.
    return call.db.Run("INSERT OR IGNORE INTO spent_tokens VALUES (?, ?)", call.caller, token);
}

void DefineSpentTokens(Database& db) {
    db.Define(
        "CREATE TABLE IF NOT EXISTS spent_tokens (PlayerId INTEGER, Token TEXT, PRIMARY KEY (PlayerId, "
        "Token))");
}

}
