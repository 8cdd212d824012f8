#pragma once

#include "common/date_time.h"

namespace Zedoza::Game::GameTime {

// The game's clock, which the server set: the only "now" of game rules.
DateTime Now();
DateTime NowLocal();
DateTime NowToday();  // the local midnight at which today began

}
