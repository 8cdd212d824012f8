#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"
#include "player/rules/grant_manager.h"

namespace schema {
class Subscription;
}

namespace Zedoza::Game {

bool HasActiveSubscription(const Player& player, std::string_view groupId);
bool IsSubscriptionOnTrial(const Player& player, DateTime now);  // of the main group
// By the dates in the save. Whoever's time is up may have renewed, and is a member until the store has told.
bool HasPaidTimeLeft(const Player& player, DateTime now);  // of the main group

// A running subscription, as the store told of it. Telling it twice counts it once. A known one goes by its
// id, whatever its plan; 0 is a plan that the content doesn't know. The days of its trial are given
// with one that has just been bought; 0 books its first payment.
void ActivateSubscription(Player& player, std::int32_t planEtid, const std::string& subscriptionId,
                          DateTime expiresOn, DateTime now, const std::string& store = {},
                          std::optional<std::int32_t> trialDays = {});

// Those that had expired by then become inactive, until the store tells of their renewal. Those of another
// store do so a week later, since it tells only its own devices. Revoked ones do so whatever their date.
void LapseSubscriptions(Player& player, DateTime expiredBy, std::string_view store,
                        const std::vector<std::string>& revokedIds = {});
bool HasExpired(const schema::Subscription& subscription, DateTime expiredBy, std::string_view store);

// Free accounts get what subscribers get.
bool HasPremiumAccount(const Player& player);
void SetGratis(Player& player, bool isOn);

// A gift waits for subscribers on each day on which they come, by the calendar on their wall.
struct PendingSubscriberGrant {
    std::int32_t grantCount;  // days since the last gift, of which only today's is paid
    GrantList grants;         // of one day
};
std::optional<PendingSubscriberGrant> CheckForSubscriberGrants(const Player& player, DateTime time);
void RememberSubscriberGrant(Player& player, DateTime time);  // it was paid
GrantList GetSubscriberGrants(const Player& player, std::int32_t grantListEtid);

}
