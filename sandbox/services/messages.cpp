// The operator's messages of the day: one with a gift, one with a picture, one that leads to support.

#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

static void AddToDiscovery(Call& call, Json& reply) {
    Json messages = Json::array({
        {{"Template", "RewardedBody"},
         {"Header", "Welcome to the hollow"},
         {"Body",
          "The lanterns are lit and the kettle is on. The neighbours have put a little aside for you."},
         {"ActionType", "Claim"},
         {"RewardsLabel", "A housewarming gift"},
         {"Grants", Json::array({{{"entity_template_id", "e_premium_currency"}, {"amount", 25}}})}},
        {{"Template", "Image"},
         {"Header", "A garden of your own"},
         {"Body", "Hold the path long enough, and the old garden is yours to mend."},
         {"ImageUrl", "https://" + call.site.host + "/Promotions/Garden.png"}},
        {{"Template", "Body"},
         {"Header", "Tell us what you think"},
         {"Body", "A wave that is too hard, a tower that you miss? Write to us: we read every letter."},
         {"ActionType", "Support"}},
    });
    constexpr std::int64_t FirstOfDecember2025 = 1'764'590'400;
    for (std::int64_t id = 1; Json & message : messages) {
        message.update(
            {{"Id", id}, {"LiveDate", FirstOfDecember2025 - id}, {"AlwaysLive", true}, {"Duration", 0}});
        ++id;
    }
    reply["motdsConfiguration"] = messages.dump();
}

void AddMessages(Router& router) { router.Extend("/Discover", AddToDiscovery); }

}
