#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"

namespace schema {
class ShopItem;
class ShopShelf;
}

namespace Zedoza::Game {

class Player;

// A shelf with what its data sources supply to a player. The records are the content's.
struct StockedShelf {
    std::string shelfName;
    const schema::ShopShelf* shelf;
    std::vector<const schema::ShopItem*> contents;
};

// Every shelf and item, visible or not, in the order of the shelves' names. Empty, and an error line, without
// such a shop.
std::vector<StockedShelf> FetchAll(const Player& player, std::int32_t shopEtid, DateTime time);

// An item is left out when the last one of its id has a higher priority.
std::vector<const schema::ShopItem*> FetchShelfContents(const Player& player, const schema::ShopShelf& shelf,
                                                        DateTime time);

// The first of its id on the last shelf that has one; null when none has.
const schema::ShopItem* FindShopItem(const Player& player, std::int32_t shopEtid, std::string_view itemId,
                                     DateTime time);

}
