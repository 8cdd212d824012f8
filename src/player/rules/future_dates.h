#pragma once

#include "common/date_time.h"

namespace Zedoza::Game {

class Player;

// Once the server's clock has run ahead, a save holds dates for which the player would wait as long. Forgets
// those that lie further ahead than their rules ever set them, so that what they held back is due.
void ForgetFutureDates(Player& player, DateTime now);

}
