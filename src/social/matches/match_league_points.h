#pragma once

#include <QCoroTask>

#include "runtime/service_locator.h"
#include "services/social/matches/match.h"
#include "social/leagues/game_league_manager.h"

namespace Zedoza::Game {

// -1 where the league has no action for such a match.
inline std::int32_t GetLeaguePointsForWin(const Services::Social::Match& match) {
    return ServiceLocator::Leagues->GetLeaguePointsForAction(match.GetLeagueActionKey());
}

inline QCoro::Task<bool> LogLeaguePoints(std::shared_ptr<const Services::Social::Match> match) {
    if (GetLeaguePointsForWin(*match) < 1) co_return false;
    co_return co_await ServiceLocator::Leagues->LogLeagueAction(match->GetLeagueActionKey());
}

}
