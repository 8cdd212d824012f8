#pragma once

#include <cstdint>

namespace Zedoza::Game {

class Player;

// The save keeps what upgrade currency the levels of each item have taken, since an item's prices go with it
// when an update takes it out.
namespace UpgradePayments {

void Add(Player& player, std::int32_t itemEtid, std::int32_t amount);
void PayBackLostItems(Player& player);

}

}
