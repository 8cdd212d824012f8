#pragma once

#include <cstdint>

// What the player of the running game owns at this moment.
namespace Zedoza::Game {

int Held(std::int32_t resourceEtid);  // with what will expire
int Gems();
double Coins();
int Towers();

}
