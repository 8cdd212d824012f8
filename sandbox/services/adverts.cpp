// Switches adverts on, with the game's own units, says how often they may interrupt, and promotes another
// game.

#include "runtime/resources.h"
#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

// By time alone: after a new beginning waves take ten seconds, and the beginning itself counts for hundreds
// of steps.
constexpr auto SampleFrequency = R"({"AdFrequency": {"Buckets": {"Default": {
    "LowProgression": {"Steps": 900, "Interval": 600}, "LowEngagement": {"Steps": 900, "Interval": 600},
    "MediumProgression": {"Steps": 900, "Interval": 480}, "MediumEngagement": {"Steps": 900, "Interval": 480},
    "HighProgression": {"Steps": 900, "Interval": 480}, "HighEngagement": {"Steps": 900, "Interval": 480}
}}}})";

// The payload is JSON text inside JSON text, so a client parses twice: first the list, then the
// promotion's JsonPayload.
static std::string SamplePromotions(const std::string& host) {
    const Json reward = {{"grantSubjectId", "e_premium_currency"}, {"grantAmount", 20}};
    // The splash image comes from this same server, by the resource that AddAdverts registers
    // below. Its path has to match one of the names there.
    const Json presentation = {{"Prefab", "UI/Promotions/XPromoDialog"},
                               {"ActionUrl", "https://localhost/store/lantern-ferry"},
                               {"SplashImage", "https://" + host + "/Promotions/LanternFerry.png"},
                               {"TitleText", "sandbox_ferry_title"},
                               {"HeaderText1", "sandbox_ferry_header"},
                               {"HeaderText2", "sandbox_ferry_body"},
                               {"RewardPrefix", "sandbox_ferry_reward_before"},
                               {"RewardSuffix", "sandbox_ferry_reward_after"},
                               {"RewardCTA", "sandbox_ferry_reward_note"},
                               {"ButtonText", "sandbox_ferry_button"},
                               {"CooldownSeconds", 3 * 24 * 3600},
                               {"Rewards", Json::array({reward})}};
    const Json promotion = {{"Id", 1},
                            {"ToAppId", 66},
                            {"StartTime", 1},
                            {"EndTime", 4'102'444'800},
                            {"JsonPayload", presentation.dump()}};
    return Json::array({promotion}).dump();
}

void AddAdverts(Router& router) {
    // Read once, and copied into the handler, which outlives this function. Without the resource
    // the units are an empty text.
    const std::string units = ReadTextResource("ad_configuration", ".json").value_or("");
    router.Extend("/Discover", [units](Call& call, Json& reply) {
        // Looked up at each call, so a changed behaviour shows in the next reply. A value that is
        // set wins over the sample, even when it is an empty text.
        const Behaviour& behaviour = call.site.behaviour;
        reply["adsPlatformConfiguration"] = behaviour.adUnits.value_or(units);
        reply["adsConfiguration"] = behaviour.adFrequency.value_or(SampleFrequency);
        // The host has to be read here, at the call: the server learns its port only after the
        // services are added.
        reply["xPromosConfiguration"] = behaviour.crossPromotions.value_or(SamplePromotions(call.site.host));
        // emplace leaves an existing entry alone, so a remote configuration that names
        // app_open_ads itself keeps its value.
        reply["remoteConfig"].emplace("app_open_ads", Json{{"intVal", 1}});
    });
    router.AddResource("GET /Promotions", [](Call&, const HttpRequest& request) -> HttpReply {
        // The request is compared with this fixed list and never becomes part of a resource name
        // itself. Anything else gets 404.
        for (const std::string picture : {"/Promotions/LanternFerry", "/Promotions/Garden"})
            if (request.path == picture + ".png")
                return {.body = ReadTextResource("Art" + picture, ".png").value_or(""), .type = "image/png"};
        return {.status = 404};
    });
}

}
