#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"
#include "player/rules/grant_manager.h"
#include "schema/content/grant.pb.h"

namespace Zedoza::Game {

// An advert for another of the maker's games, with a reward for looking at it.
struct XPromo {
    std::int64_t Id = 0;
    std::int64_t ToAppId = 0;
    DateTime StartDate, EndDate;
    std::string Prefab;  // the dialog's layout, one of UI/Promotions
    std::string ActionUrl, SplashImage;
    std::string TitleText, HeaderText1, HeaderText2, RewardPrefix, RewardSuffix, RewardCTA, ButtonText;
    std::int32_t CooldownSeconds = 0;
    std::vector<std::string> Countries;  // none: all
    GrantList Grants;
    std::optional<schema::RequirementSet> Requirements;

    // With the local player's templates. What is wrong is logged.
    [[nodiscard]] static std::optional<XPromo> Parse(const Json& object);
    bool IsLive() const;
    bool IsCountryAllowed() const;
};

// Keeps the promotions that service discovery sent.
class XPromoManager {
public:
    void Init(std::string payload);
    void OnPlayerLoaded();

    std::shared_ptr<const XPromo> GetXPromo() const;  // the one to show now, or null

private:
    std::string payload_;
    std::vector<std::shared_ptr<const XPromo>> promotions_;
};

}
