#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace schema {
class EntityTemplate;
}

namespace Zedoza {
class BigDouble;
}

namespace Zedoza::Game {

struct GrantContext;

// What a player's rules ask the floors above, and what they tell them. The client has surroundings of its
// own; in these nothing is known and nobody listens.
class PlayerSurroundings {
public:
    virtual ~PlayerSurroundings() = default;

    // What led to the install, as far as attribution knows.
    struct Attribution {
        std::string network;
        std::string campaign;
        bool isIncentivized = false;
        bool isPartnerNetworkIncentivized = false;
        std::int32_t costPerInstallCents = -1;  // -1: unknown
    };
    virtual Attribution GetAttribution() const { return {}; }

    virtual std::string GetLeagueTierName() const { return {}; }
    // None without a user of rewarded play.
    virtual std::optional<std::int32_t> GetRewardedUserVariant(const std::string& /*experiment*/) const {
        return {};
    }

    virtual void OnResourceChanged(std::int32_t /*etid*/, const BigDouble& /*value*/,
                                   const BigDouble& /*change*/, const GrantContext&, bool /*isExpiring*/) {}
    virtual void OnSubscriptionPurchased(const schema::EntityTemplate&) {}
    virtual void OnAdRevenue(double /*dollars*/, const std::string& /*currency*/,
                             int /*halfDollarsCrossed*/) {}

    static PlayerSurroundings& Current();
    // Borrowed; null brings these back.
    static void Use(PlayerSurroundings* surroundings);
};

}
