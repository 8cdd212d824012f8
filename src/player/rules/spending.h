#pragma once

#include <cstdint>
#include <string>

#include "common/date_time.h"

namespace schema {
class AdLadderState;
}

namespace Zedoza::Game {

class Player;

// What a player has paid, in money and by watching adverts.

void TrackPurchase(Player& player, std::int32_t productEtid);
void TrackSubscriptionPurchase(Player& player, std::int32_t productEtid);
std::int32_t GetIAPPurchaseCount(const Player& player);
std::int32_t GetLifetimeSpendCents(const Player& player);  // purchases and subscriptions
float GetTotalLifetimeIapSpendDollars(const Player& player);
float GetTotalLifetimeSubscriptionSpendDollars(const Player& player);
double GetTotalLifetimeAdsRevDollars(const Player& player);
float GetTotalLifetimeValueDollars(const Player& player);
std::string GetRevCode(
    const Player& player);  // "(12-30s)": dollars for purchases and subscriptions, s: subscribed

bool AreAdsDisabled(const Player& player);
std::string AreAdsDisabledReason(const Player& player);  // as analytics knows it; empty while there are ads
const schema::AdLadderState* GetAdLadderState(const Player& player, std::int32_t ladderEtid);
void RecordAdRevenue(Player& player, const std::string& category, float observedCpm, DateTime time,
                     bool isHighCpm);
float GetAverageCPM(const Player& player, const std::string& category, std::int32_t maxSamples);
void TrackAdsRevenue(Player& player, double dollars, const std::string& currency);
void LogIttFeedback(Player& player, bool isSuccess);  // of an interstitial

}
