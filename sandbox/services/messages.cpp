// The operator's messages of the day: one with a gift, one with a picture, one that leads to support. Their
// texts are keys of the sheet Events.

#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

static void AddToDiscovery(Call& call, Json& reply) {
    Json messages = Json::array({
        {{"Template", "RewardedBody"},
         {"Header", "sandbox_welcome_title"},
         {"Body", "sandbox_welcome_body"},
         {"ActionType", "Claim"},
         {"RewardsLabel", "sandbox_welcome_gift"},
         {"Grants", Json::array({{{"entity_template_id", "e_premium_currency"}, {"amount", 25}}})}},
        {{"Template", "Image"},
         {"Header", "sandbox_garden_title"},
         {"Body", "sandbox_garden_body"},
         {"ImageUrl", "https://" + call.site.host + "/Promotions/Garden.png"}},
        {{"Template", "Body"},
         {"Header", "sandbox_feedback_title"},
         {"Body", "sandbox_feedback_body"},
         {"ActionType", "Support"}},
    });
    for (std::int64_t id = 1; Json & message : messages) {
        message.update({{"Id", id}, {"LiveDate", call.now - id}, {"AlwaysLive", true}, {"Duration", 0}});
        ++id;
    }
    reply["motdsConfiguration"] = messages.dump();
}

void AddMessages(Router& router) { router.Extend("/Discover", AddToDiscovery); }

}
