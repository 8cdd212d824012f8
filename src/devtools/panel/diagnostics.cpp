#include "devtools/panel/diagnostics.h"

#include "analytics/adjust_manager.h"
#include "content/archive/manifest_manager.h"
#include "player/player.h"
#include "runtime/device/device.h"
#include "runtime/environment.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

std::string DescribeSession(const std::string& advertisingId, const std::string& messagingToken) {
    const Environment& environment = *Environment::Current;
    AdjustManager& attribution = *ServiceLocator::Adjust;
    std::string text;
    const auto line = [&text](const auto&... parts) { text += Text(parts..., "\n"); };

    line("Player: ", GameState::Player->Id());
    line("System Language: ", environment.SystemLocale());
    line("Environment: ", GameConstants::EnvName);
    line("Platform: ", Environment::Platform);
    line("Adjust ID ", attribution.AdId());
    line("Application Version: ", environment.AppVersion.ToVersionString());
    line("Manifest Version: ", ServiceLocator::Manifest->LoadedVersionString());
    line("XQ Version: ", environment.XqVersion);
    line("Carrier: ", Device::Current().networkOperator);
    line("Incentivized: ", attribution.IsIncentivized());
    line("Android Version: ", environment.AndroidVersion());
    line("Ad ID: ", advertisingId);
    line("Firebase Token: ", messagingToken);
    line("Built On: ", environment.BuiltOnString);
    return text;
}

}
