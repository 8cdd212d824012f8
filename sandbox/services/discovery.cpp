// Tells an application who it is, what time it is, and whether and how it may run.

#include "runtime/game_constants.h"
#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

using namespace Game::GameConstants;

static Json Discover(Call& call) {
    const Behaviour& behaviour = call.site.behaviour;
    // Both versions are the same, so a client that meets the minimum is also up to date.
    const Json phone = {{"minVersion", behaviour.minimumVersion},
                        {"newestVersion", behaviour.minimumVersion}};
    // The message alone decides whether the application is down: with an empty one it runs.
    const Json configuration = {{"cdnUrl", call.site.host},
                                {"appDown", !behaviour.maintenanceMessage.empty()},
                                {"appDownMessage", behaviour.maintenanceMessage},
                                {"Android", phone},
                                {"iOS", phone},
                                {"extra", {{"adsEnabled", "true"}, {"TraceMode", "0"}}}};
    const Json product = {{"productId", ProductId}, {"productDisplayName", AppDisplayName}};
    // Taken from the site's clock, so a time that was set or put ahead reaches the client. It
    // travels as text because nanoseconds since 1970, about 1.7e18, exceed 2^53, beyond which a
    // double no longer holds every whole number.
    const auto sinceEpoch = call.site.time - DateTime::FromUnixSeconds(0);
    return {{"appDetails", {{"appId", AppId}, {"productId", ProductId}, {"appConfiguration", configuration}}},
            {"geoIpInformation", {{"country", "United States"}, {"countryIso", "US"}}},
            {"currentTimeNano", std::to_string(std::chrono::nanoseconds(sinceEpoch).count())},
            {"fullCatalog", {{"products", {{std::to_string(ProductId), product}}}}},
            {"remoteConfig", ParseJson(behaviour.remoteConfig)},
            {"experiments", ParseJson(behaviour.experiments)},
            {"universalGameConfig", "{}"}};
}

void AddDiscovery(Router& router) { router.Add("/Discover", Access::Open, {{"", Discover}}); }

}
