#pragma once

#include <cstdint>

namespace schema {
class Grant;
}

namespace Zedoza::Game {

class Player;

// Whether more cards of an item would ever be spent: those at hand may already reach to its last level.
bool NeedsCards(const Player& player, std::int32_t itemEtid);

// Everything is but cards that the player needs no more of.
bool IsOfUse(const schema::Grant& grant, const Player& player);

}
