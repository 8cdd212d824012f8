#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "common/date_time.h"
#include "player/rules/grant_manager.h"

namespace schema {
class Subscription;
}

namespace Zedoza::Game {

bool HasActiveSubscription(const Player& player, std::string_view groupId);
bool IsSubscriptionOnTrial(const Player& player, DateTime now);  // of the main group

// A bought or renewed subscription, as the store told of it. Telling it twice counts it once.
void ActivateSubscription(Player& player, std::int32_t productEtid, const std::string& subscriptionId,
                          DateTime expiresOn, DateTime now);

// Those that had expired by then become inactive, until the store tells of their renewal.
void LapseSubscriptions(Player& player, DateTime expiredBy);
bool HasExpired(const schema::Subscription& subscription, DateTime expiredBy);

// Free accounts get what subscribers get.
bool HasPremiumAccount(const Player& player);
void SetGratis(Player& player, bool isOn);

// A gift waits for subscribers on each day on which they come, by the calendar on their wall.
struct PendingSubscriberGrant {
    std::int32_t grantCount;  // days since the last gift, of which only today's is paid
    GrantList grants;         // of one day
};
std::optional<PendingSubscriberGrant> CheckForSubscriberGrants(const Player& player, DateTime time);
GrantList GetSubscriberGrants(const Player& player, std::int32_t grantListEtid);

}
