#pragma once

namespace Zedoza::Game {

// Cancels the device's reminders and schedules them all anew from what the player has now: whenever the game
// is left. Before the game knows its player and its texts, the old ones stay.
void DoFullSchedule();

}
