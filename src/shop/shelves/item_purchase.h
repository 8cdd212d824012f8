#pragma once

#include <QCoroTask>

#include "shop/store/checkout.h"

namespace schema {
class ShopItem;
}

// Buying an item of the main shop, with its alerts and its celebration. Items are the content's. A purchase
// goes on to its end even if the screen goes.
namespace Zedoza::Game::ItemPurchase {

enum class Outcome {
    Bought,
    NotBought,
    WantsGems  // too dear, and the player took the hint
};

// Also takes a chest whose timer has run out, or the one that costs a video.
QCoro::Task<Outcome> BuyWithResources(const schema::ShopItem* item);

QCoro::Task<bool> BuyWithIap(const schema::ShopItem* item, Checkout::CancelAlert cancelAlert);

}
