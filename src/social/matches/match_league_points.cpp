/*
 * Looks up a match's league action by its key, both to price a win and to log it.
 */
#include "social/matches/match_league_points.h"

#include "runtime/service_locator.h"
#include "social/leagues/game_league_manager.h"

namespace Zedoza::Game {

using Services::Social::Match;

std::int32_t GetLeaguePointsForWin(const Match& match) {
    return ServiceLocator::Leagues->GetLeaguePointsForAction(match.GetLeagueActionKey());
}

QCoro::Task<bool> LogLeaguePoints(std::shared_ptr<const Match> match) {
    // Zero and the -1 of a missing action both stop here, so nothing is logged for them.
    if (GetLeaguePointsForWin(*match) < 1) co_return false;
    co_return co_await ServiceLocator::Leagues->LogLeagueAction(match->GetLeagueActionKey());
}

}
