/*
 * Holds the one shared pointer to the surroundings in use; it starts at an inert default and is
 * never null.
 */
#include "player/player_surroundings.h"

namespace Zedoza::Game {

static PlayerSurroundings unknown;
static PlayerSurroundings* current = &unknown;

PlayerSurroundings& PlayerSurroundings::Current() { return *current; }

void PlayerSurroundings::Use(PlayerSurroundings* surroundings) {
    current = surroundings ? surroundings : &unknown;
}

}
