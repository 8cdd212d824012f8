#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "common/date_time.h"

namespace schema {
class ResourceConversionDiscount;
}

namespace Zedoza::Game {

class Player;

// What an amount of one resource costs in another.
struct ResourceConversionOffer {
    std::int32_t currencyDesiredEtid;
    std::int32_t currencyDesiredAmount;
    std::int32_t currencyToPayEtid;
    std::int32_t currencyToPayAmount;
    std::int32_t currencyToPayAmountWithoutDiscount;
    const schema::ResourceConversionDiscount* discount;  // of the content; null when none applies
    std::int64_t netExtra;                               // what the player has left, or below 0 lacks

    bool Completeable() const { return netExtra >= 0; }

    // The source tells analytics where the player bought.
    void ExecuteOffer(Player& player, DateTime time, const std::string& source) const;
};

struct ResourceConversionManager {
    // As the shop sells it: some players pay a fixed number of gems for a power-up.
    static std::optional<ResourceConversionOffer> GetResourceOffer(const Player& player,
                                                                   std::int32_t desiredEtid,
                                                                   std::int32_t amount,
                                                                   std::int32_t payingEtid, DateTime time);

    // The cheapest way to buy; none, and an error line, when the resource can't be bought so.
    static std::optional<ResourceConversionOffer> GetResourcePrice(const Player& player,
                                                                   std::int32_t desiredEtid,
                                                                   std::int32_t amount,
                                                                   std::int32_t payingEtid, DateTime time);
};

}
