#pragma once

#include <cstdint>
#include <string_view>

#include "player/rules/grant_manager.h"

// What the player of the running game owns at this moment.
namespace Zedoza::Game {

int Held(std::int32_t resourceEtid);  // with what will expire
int Gems();
double Coins();
int Towers();

// What the content says that they bring.
int AmountIn(const GrantList& grants, std::int32_t resourceEtid);
int GemsIn(const GrantList& grants);
int GemsIn(std::string_view product);

}
