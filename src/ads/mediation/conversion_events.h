#pragma once

#include <cstdint>
#include <map>
#include <string>

// Tells the ad network what the player does, so that it finds adverts for them. Whatever comes before the
// mediation has started, or without consent, is dropped.
namespace Zedoza::Game::ConversionEvents {

void TrackAxonEvent(const std::string& name, const std::map<std::string, std::string>& data = {});

void TrackAppOpen();
void TrackAdView(const std::string& format);
void TrackAdClicked(const std::string& format);
void TrackLevelStart(const std::string& levelId);
void TrackLevelComplete(const std::string& levelId);
// Waits for networks that value what players spend.
void TrackVirtualResourceTransaction(std::int64_t amount, const std::string& resourceType);
void TrackTutorialComplete();
void TrackGameShopEnter();
void TrackLogin(std::string_view method);  // "email", "apple" or "facebook"
void TrackSignUp(std::string_view method);
void TrackPurchase(const std::string& itemId, double dollars);

}
