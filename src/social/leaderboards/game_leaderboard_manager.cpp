/*
 * Posts the local player's results to named leaderboards and reads back who else is near a stage.
 * The posting methods hand one or several scores to the shared leaderboard manager and pass on its
 * answer. The map query runs in two waits: first the boards of the neighbouring stages, then the
 * profiles of the players found there. They all need the social service, and those that read the
 * player's data need a loaded player.
 */
#include "social/leaderboards/game_leaderboard_manager.h"

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "services/social/leagues/leaderboard_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

namespace {

// Present but empty, which is not the same as leaving the params out, as "highest_level" does
// below.
const LeaderboardParams WholeBoard(std::in_place);

// At most 20 boards are asked, ten on either side, for five players each.
constexpr std::int32_t StagesAround = 10;
constexpr std::int32_t PlayersAStage = 5;

LeaderboardManager& Boards() { return *ServiceLocator::Social->Leaderboards(); }

}

QCoro::Task<bool> GameLeaderboardManager::RecordLevelBegan() const {
    return Boards().UpdateScore({"level_attempt", 0, WholeBoard});
}

QCoro::Task<bool> GameLeaderboardManager::RecordStageCompleted() const {
    return Boards().UpdateScore({"recent_stage", 0, WholeBoard});
}

QCoro::Task<bool> GameLeaderboardManager::RecordLevelCompleted(std::int64_t durationMs) const {
    return Boards().UpdateScores({{"highest_level", GameState::Player->CurWaveNumber()},
                                  {"recent_level_global"},
                                  {"recent_level", 0, WholeBoard},
                                  {"level_complete_speed", durationMs, WholeBoard}});
}

QCoro::Task<bool> GameLeaderboardManager::UpdateValidWordSubmittedAndProgressionScore() const {
    const Player& player = *GameState::Player;
    return Boards().UpdateScores(
        {{"word_submitted", player.Record().player_history().total_words_found()},
         {ProgressionScoreBoard, player.GetResourceValue(KnownETs::ScoreCurrency, GameTime::Now(), true)}});
}

QCoro::Task<GameLeaderboardManager::PlayersByStage> GameLeaderboardManager::FetchWorldMapAroundStage(
    std::int32_t stage) const {
    std::vector<std::int32_t> stages;
    std::vector<LeaderboardQuery> queries;
    // Stages start at 1, so stage 3 asks for 1, 2 and 4 to 13.
    for (std::int32_t near = std::max(stage - StagesAround, 1); near <= stage + StagesAround; ++near) {
        if (near == stage) continue;
        // Both lists grow together, because a response is matched to its stage by the index of its
        // query.
        stages.push_back(near);
        queries.push_back({.leaderboardName = "recent_stage",
                           .leaderboardParams = {{{"STAGE_NAME", std::to_string(near)}}},
                           .querySize = PlayersAStage});
    }
    const auto responses = co_await Boards().PerformQuery(queries);
    if (!responses) co_return {};

    std::map<std::int64_t, std::int32_t> highestStageOf;
    // A player found on several boards keeps the stage written last, which is the highest if the
    // responses come in the order of the queries.
    for (const auto& [index, response] : *responses)
        for (const std::int64_t playerId : response.playerIds) highestStageOf[playerId] = stages[index];
    // The local player may be on these boards too, but the result is for others.
    highestStageOf.erase(GameState::Player->Id());
    std::vector<std::int64_t> playerIds;
    for (const auto& [playerId, highest] : highestStageOf) playerIds.push_back(playerId);

    PlayerProfiles profiles = co_await ServiceLocator::Social->Profiles()->LoadPlayerProfiles(playerIds);
    PlayersByStage players;
    // Someone found at stage 12 is listed under 13. Players whose profile is null are left out.
    for (const auto& [playerId, highest] : highestStageOf)
        if (profiles[playerId]) players[highest + 1].push_back(profiles[playerId]);
    co_return players;
}

}
