/*
 * Turns what happens in the game into a name and a small map of strings for the mediation's event
 * tracking. The named functions just build the map, and TrackAxonEvent alone decides whether it is
 * sent. Nothing is queued, so an event that comes too early is not made up for later.
 */
#include "ads/mediation/conversion_events.h"

#include <QString>

#include "ads/mediation/ad_mediation_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game::ConversionEvents {

// The pointer is tested before IsInitialized is called, as the service may not exist yet.
void TrackAxonEvent(const std::string& name, const std::map<std::string, std::string>& data) {
    if (ServiceLocator::Ads && ServiceLocator::Ads->IsInitialized())
        AdMediation::Current().TrackEvent(name, data);
}

void TrackAppOpen() { TrackAxonEvent("app_open"); }
void TrackAdView(const std::string& format) { TrackAxonEvent("ad_view", {{"ad_format", format}}); }
void TrackAdClicked(const std::string& format) { TrackAxonEvent("ad_clicked", {{"ad_format", format}}); }
void TrackLevelStart(const std::string& levelId) { TrackAxonEvent("level_start", {{"value", levelId}}); }
void TrackLevelComplete(const std::string& levelId) {
    TrackAxonEvent("level_complete", {{"value", levelId}});
}
void TrackTutorialComplete() { TrackAxonEvent("tutorial_complete"); }
void TrackGameShopEnter() { TrackAxonEvent("game_shop_enter"); }
void TrackLogin(std::string_view method) { TrackAxonEvent("login", {{"method", std::string(method)}}); }
void TrackSignUp(std::string_view method) { TrackAxonEvent("sign_up", {{"method", std::string(method)}}); }

void TrackVirtualResourceTransaction(std::int64_t amount, const std::string& resourceType) {
    std::map<std::string, std::string> data{{"value", std::to_string(amount)}};
    // Without a type the key is left out altogether, not sent blank.
    if (!resourceType.empty()) data["resource_type"] = resourceType;
    TrackAxonEvent("virtual_resource_transaction", data);
}

// The price is written with two decimals and a point whatever the locale, so 4.9 becomes "4.90".
void TrackPurchase(const std::string& itemId, double dollars) {
    TrackAxonEvent("purchase",
                   {{"item_id", itemId}, {"value", QString::number(dollars, 'f', 2).toStdString()}});
}

}
