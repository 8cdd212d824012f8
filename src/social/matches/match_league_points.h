#pragma once

#include <QCoroTask>
#include <cstdint>

#include "services/social/matches/match.h"

// What a won match is worth in the league. It is for the screen that shows the win to claim it.
namespace Zedoza::Game {

// -1 where the league has no action for such a match.
std::int32_t GetLeaguePointsForWin(const Services::Social::Match& match);
QCoro::Task<bool> LogLeaguePoints(std::shared_ptr<const Services::Social::Match> match);

}
