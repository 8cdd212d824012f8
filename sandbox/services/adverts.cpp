// Switches adverts on, with the game's own units, and says how often they may interrupt.

#include "runtime/resources.h"
#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

constexpr auto SampleFrequency = R"({"AdFrequency": {"Buckets": {"Default": {
    "LowProgression": {"Steps": 8, "Interval": 480}, "LowEngagement": {"Steps": 8, "Interval": 480},
    "MediumProgression": {"Steps": 6, "Interval": 360}, "MediumEngagement": {"Steps": 6, "Interval": 360},
    "HighProgression": {"Steps": 5, "Interval": 300}, "HighEngagement": {"Steps": 5, "Interval": 300}}}}})";

void AddAdverts(Router& router) {
    const std::string units = ReadTextResource("ad_configuration", ".json").value_or("");
    router.Extend("/Discover", [units](Call& call, Json& reply) {
        const Behaviour& behaviour = call.site.behaviour;
        reply["adsPlatformConfiguration"] = behaviour.adUnits.value_or(units);
        reply["adsConfiguration"] = behaviour.adFrequency.value_or(SampleFrequency);
        reply["remoteConfig"].emplace("app_open_ads", Json{{"intVal", 1}});
    });
}

}
