/*
 * Gathers facts about the session from the global services into one text. The advertising id and
 * the messaging token are handed in by the caller, while everything else is read on the spot. The
 * player, the environment and the services used must therefore exist before DescribeSession is
 * called.
 */
#include "devtools/panel/diagnostics.h"

#include "ads/mediation/ad_mediation_manager.h"
#include "analytics/adjust_manager.h"
#include "content/archive/manifest_manager.h"
#include "player/player.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

// Tells three cases apart: frequency tuning is off, it is on but yields no tuning for this player,
// or there is a tuning to describe.
static std::string DescribeAdFrequency(const AdFrequency& frequency) {
    // Indexed by the enums' numbers, so both scales must number their values 0 to 3 in this order.
    constexpr const char* Levels[] = {"Unknown", "Low", "Medium", "High"};  // of both scales
    if (!frequency.RunTimeFrequencyEnabled()) return "Not Configured";
    const std::optional<AdTuning> tuning = frequency.GetPlayerAdTuning();
    if (!tuning) return "MAPPING FAILURE";
    return Text(tuning->Describe(),
                "\nPlayer Behaviour: E:", Levels[static_cast<int>(frequency.PlayerEngagement())],
                ",P:", Levels[static_cast<int>(frequency.PlayerProgression())]);
}

static std::string DescribeAdKeywords() {
    std::string text;
    // The comma is added only once the text holds something, so "a" and "b" give "a,b" and no
    // keywords give an empty text.
    for (const std::string& keyword : AdMediationManager::MaxTargettingKeywords())
        text += (text.empty() ? "" : ",") + keyword;
    return text;
}

std::string DescribeSession(const std::string& advertisingId, const std::string& messagingToken) {
    const Environment& environment = *Environment::Current;
    AdjustManager& attribution = *ServiceLocator::Adjust;
    std::string text;
    // Ends each entry with a line break. The ad frequency takes more than one line when a tuning
    // is found, as its description has a break inside.
    const auto line = [&text](const auto&... parts) { text += Text(parts..., "\n"); };

    line("Player: ", GameState::Player->Id());
    line("System Language: ", environment.SystemLocale());
    line("Environment: ", GameConstants::EnvName);
    line("Platform: ", Environment::Platform());
    line("Adjust ID ", attribution.AdId());
    line("Application Version: ", environment.AppVersion.ToVersionString());
    line("Manifest Version: ", ServiceLocator::Manifest->LoadedVersionString());
    line("XQ Version: ", environment.XqVersion);
    line("Carrier: ", CarrierInfo::GetCarrierName());
    line("Incentivized: ", attribution.IsIncentivized());
    line("Ad Frequency: ", DescribeAdFrequency(ServiceLocator::Ads->Frequency));
    line("Android Version: ", environment.AndroidVersion());
    line("Max SDK Keywords: ", DescribeAdKeywords());
    line("Ad ID: ", advertisingId);
    line("Firebase Token: ", messagingToken);
    line("Built On: ", environment.BuiltOnString);
    return text;
}

}
