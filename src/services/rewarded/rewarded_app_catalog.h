#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"

namespace schema {
class RequirementSet;
}

namespace Zedoza::Services::Rewarded {

// Something to do in an app, and what it pays.
struct RewardedAppOffer {
    std::int64_t OfferId = 0;
    std::int64_t RewardedAppId = 0;  // whose offer it is
    std::string Description;
    bool Hidden = false;  // never listed, never completed by the game
    std::string IconUrl;
    std::shared_ptr<const schema::RequirementSet> Requirements;  // null: none
    std::int32_t GrantAmount = 0;                                // in the service's coins
    std::int32_t DurationSeconds = 0;                            // from when the player first saw it

    [[nodiscard]] static std::optional<RewardedAppOffer> Parse(const Json* object);
};

struct RewardedApp {
    std::int64_t RewardedAppId = 0;
    std::string RewardedAppName;
    std::string RewardedAppDescription;
    std::int64_t QuarvaneAppId = -1;  // the maker's id: by it the game finds itself
    std::string IconUrl;
    std::string BannerIconUrl;
    std::string AndroidClickUrl;
    std::string iOSClickUrl;
    std::string iOSBundleName;
    std::string AndroidBundleName;
    std::shared_ptr<const schema::RequirementSet> Requirements;  // null: none
    std::vector<RewardedAppOffer> AppOffers;

    bool IsThisGame() const;

    [[nodiscard]] static std::optional<RewardedApp> Parse(const Json* object);
};

// The apps in which a player can earn.
struct RewardedAppCatalog {
    std::vector<RewardedApp> Apps;
    DateTime LoadedOn;  // by the device's clock

    [[nodiscard]] static std::optional<RewardedAppCatalog> Parse(const Json* list);
};

}
