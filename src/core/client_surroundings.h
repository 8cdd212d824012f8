#pragma once

#include "player/player_surroundings.h"

namespace Zedoza::Game {

// Answers the player's rules from the run's services, and reports what they tell. In use while it lives.
class ClientSurroundings final : public PlayerSurroundings {
public:
    ClientSurroundings() { Use(this); }
    ~ClientSurroundings() override { Use(nullptr); }

    Attribution GetAttribution() const override;
    std::string GetLeagueTierName() const override;
    std::optional<std::int32_t> GetRewardedUserVariant(const std::string& experiment) const override;

    void OnResourceChanged(std::int32_t etid, const BigDouble& value, const BigDouble& change,
                           const GrantContext& context, bool isExpiring) override;
    void OnSubscriptionPurchased(const schema::EntityTemplate& product) override;
    void OnAdRevenue(double dollars, const std::string& currency, int halfDollarsCrossed) override;
};

}
