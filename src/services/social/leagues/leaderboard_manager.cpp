/*
 * Sends scores to named leaderboards and fetches slices of them, joined with the profiles of their
 * players. PerformQuery labels each query with a new GUID, and ReadResponses turns the labels back
 * into indices, so the answers may come in any order. QueryTop and QueryNeighborhood set the query
 * type and share LoadResults, which sends one query and then loads the profiles. Before Init,
 * updates return false and queries give empty slices without asking the boards.
 */
#include "services/social/leagues/leaderboard_manager.h"

#include <algorithm>

#include "common/guid.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.LeaderboardManager");

ServiceCommand UpdateLeaderboardScoreCommand(const std::vector<LeaderboardUpdate>& updates) {
    Json scores = Json::array();
    for (const LeaderboardUpdate& update : updates)
        scores.push_back({{"LeaderboardName", update.leaderboardName},
                          {"LeaderboardScore", update.leaderboardScore},
                          {"LeaderboardParams", OrNull(update.leaderboardParams)}});
    return SocialCommand("RecordLeaderboard", {{"Scores", scores}});
}

ServiceCommand QueryLeaderboardsCommand(const std::vector<LeaderboardQuery>& queries,
                                        const std::vector<std::string>& ids) {
    Json byId = Json::object();
    // Pairs queries and ids by position. The iterator isn't checked, so there must be at least as
    // many ids as queries, and they must differ, or one query would overwrite another in the
    // object.
    for (auto id = ids.begin(); const LeaderboardQuery& query : queries)
        byId[*id++] = {{"LeaderboardName", query.leaderboardName},
                       {"LeaderboardParams", OrNull(query.leaderboardParams)},
                       {"QueryType", NameOf(query.queryType)},
                       {"QueryRangeMin", query.queryMin},
                       {"QueryRangeMax", query.queryMax},
                       {"QueryRangeScore", query.queryScore},
                       {"QueryRangeSize", query.querySize},
                       {"GeneratedLeaderboardName", OrNull(query.generatedLeaderboardName)}};
    return SocialCommand("Query", {{"Queries", byId}});
}

// Empty where the slice has the wrong shape; nothing where it holds anything but integers.
std::optional<LeaderboardQueryResponse> ReadSlice(const Json& slice) {
    // A slice of the wrong shape becomes an empty board instead of an error, so the other slices
    // of the same reply still count.
    const auto empty = [](std::string_view objection) {
        log.Error(objection);
        return LeaderboardQueryResponse();
    };
    if (!slice.is_object()) return empty("Query returned null results");
    if (!slice.contains("PlayerIds")) return empty("Query was missing playerIds");
    if (!slice.contains("Scores")) return empty("Query was missing scores");
    const Json &ids = slice["PlayerIds"], &scores = slice["Scores"];
    if (!ids.is_array()) return empty("Query player ids was null");
    if (!scores.is_array()) return empty("Scores was null");
    if (ids.size() != scores.size()) return empty("Jagged array returned");

    LeaderboardQueryResponse read{SafeGetPidList(slice, "PlayerIds"), SafeGetPidList(slice, "Scores")};
    // A list shorter than its source means that an entry was no integer. Losing the first id of
    // [7, 8, 9] would put 8 beside the score of 7, so the slice is refused rather than shortened.
    if (read.playerIds.size() == ids.size() && read.scores.size() == scores.size()) return read;
    return Refuse(log, "Failed to parse response of Query, a player id or a score is no integer");
}

LeaderboardManager::Responses ReadResponses(const Json& reply, const std::vector<std::string>& ids) {
    if (!reply.contains("Queries")) return Refuse(log, "No query results were returned");
    if (!reply["Queries"].is_object()) return Refuse(log, "query results were null");
    LeaderboardManager::Responses::value_type responses;
    for (const auto& [id, slice] : reply["Queries"].items()) {
        const auto asked = std::ranges::find(ids, id);
        // An id that was never sent fails the whole reply, as does a slice that ReadSlice refuses.
        if (asked == ids.end()) return Refuse(log, "Unknown query results returned");
        auto response = ReadSlice(slice);
        if (!response) return {};
        // The distance from the start of ids is the index of the query. If two were asked and only
        // the second is answered, the map holds key 1 and no key 0.
        responses[asked - ids.begin()] = std::move(*response);
    }
    return responses;
}

}

QCoro::Task<bool> LeaderboardManager::UpdateScores(std::vector<LeaderboardUpdate> updates) {
    if (!isEnabled_) co_return false;
    const ServiceReply reply = co_await transport_.PostCommand(UpdateLeaderboardScoreCommand(updates));
    co_return reply.successful;
}

QCoro::Task<LeaderboardManager::Responses> LeaderboardManager::PerformQuery(
    std::vector<LeaderboardQuery> queries) {
    if (!isEnabled_) {
        // Each query gets an empty slice, not a missing one, so LoadResults ends with an empty
        // list here and not with a failure.
        Responses::value_type empty;
        for (std::size_t index = 0; index < queries.size(); ++index) empty[index] = {};
        co_return empty;
    }
    std::vector<std::string> ids(queries.size());
    std::ranges::generate(ids, NewGuid);
    const ServiceReply reply = co_await transport_.PostCommand(QueryLeaderboardsCommand(queries, ids));
    // The content of an unsuccessful reply isn't looked at.
    Responses responses = reply.successful ? ReadResponses(reply.content, ids) : std::nullopt;
    if (!responses) log.Error("Failed to query leaderboard successfully");
    co_return responses;
}

// queryMin stays as the caller set it, so a slice may begin further down the board.
QCoro::Task<LeaderboardResults> LeaderboardManager::QueryTop(LeaderboardQuery query) {
    query.queryType = LeaderboardQueryType::QueryTop;
    return LoadResults(std::move(query));
}

QCoro::Task<LeaderboardResults> LeaderboardManager::QueryNeighborhood(LeaderboardQuery query) {
    query.queryType = LeaderboardQueryType::QueryNeighborhood;
    // LoadResults counts positions from queryMin, so with 0 they tell the place within the slice,
    // not on the board.
    query.queryMin = 0;
    return LoadResults(std::move(query));
}

QCoro::Task<LeaderboardResults> LeaderboardManager::LoadResults(LeaderboardQuery query) {
    const Responses responses = co_await PerformQuery({query});
    if (!responses) co_return std::nullopt;
    // The service may leave a query out. This has to be caught before at(0), which throws on a
    // missing key.
    if (responses->empty()) co_return Refuse(log, "Failed to query leaderboard successfully");

    const auto& [playerIds, scores] = responses->at(0);
    PlayerProfiles profiles = co_await profiles_.LoadPlayerProfiles(playerIds);
    // Only logged: the records are still built, with a null profile for a player who has none.
    if (profiles.size() < playerIds.size())
        log.Error("Leaderboard resolve returned fewer profiles than was asked for");
    std::vector<LeaderboardRecord> records;
    // With queryMin 20, the fourth player has index 3 and gets position 23.
    for (std::int32_t index = 0; index < std::ssize(playerIds); ++index)
        records.push_back(
            {playerIds[index], scores[index], query.queryMin + index, profiles[playerIds[index]]});
    co_return records;
}

}
