/*
 * Builds the one document an application reads about itself, from the behaviour in force and the
 * content it is given. Nothing is kept between calls, so a changed behaviour shows in the next
 * reply.
 */
#include "sandbox/discovery_service.h"

#include <nlohmann/json.hpp>

#include "runtime/game_constants.h"
#include "sandbox/behaviour.h"

namespace Zedoza::Sandbox {

using namespace Game::GameConstants;

Json Discover(const Behaviour& behaviour, const std::string& contentHost, const std::string& contentVersion) {
    // Minimum and newest are the same value, so no version lies between "too old" and "up to
    // date".
    const Json android = {{"minVersion", behaviour.minimumVersion},
                          {"newestVersion", behaviour.minimumVersion},
                          {"defaultManifestVersion", contentVersion}};
    // The message doubles as the switch: an empty one means that the application is up.
    const Json configuration = {{"cdnUrl", contentHost},
                                {"appDown", !behaviour.maintenanceMessage.empty()},
                                {"appDownMessage", behaviour.maintenanceMessage},
                                {"Android", android},
                                {"extra", {{"adsEnabled", "false"}, {"TraceMode", "0"}}}};
    const Json product = {{"productId", ProductId}, {"productDisplayName", AppDisplayName}};
    // Sent as text below, because some 1.7e18 nanoseconds exceed 2^53, beyond which a JSON reader
    // that uses doubles loses digits.
    const auto sinceEpoch = behaviour.Now() - DateTime::FromUnixSeconds(0);
    return {{"appDetails", {{"appId", AppId}, {"productId", ProductId}, {"appConfiguration", configuration}}},
            {"geoIpInformation", {{"country", "United States"}, {"countryIso", "US"}}},
            {"currentTimeNano", std::to_string(std::chrono::nanoseconds(sinceEpoch).count())},
            {"fullCatalog", {{"products", {{std::to_string(ProductId), product}}}}},
            {"universalGameConfig", "{}"}};
}

}
