#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

namespace Zedoza::Game {

class ExperimentManager;

// Answers the pace of ads and the early prices of a test group. A remote-configuration value of 1 or more
// wins over the group's own. Where neither says anything, the group plays as everybody does. Ask only for
// players in the group.
class UniversalGameConfigurationManager {
public:
    void Init(const std::string& rawConfig);
    bool IsEnabledForPlayer(ExperimentManager& experiments) const;

    // Seconds since the install, the frequency since the last interstitial.
    std::optional<std::int32_t> ITTUnlockSeconds() const { return Value("UGC_IttUnlockSeconds"); }
    std::optional<std::int32_t> ITTFrequencySeconds() const { return Value("UGC_IttFrequencySeconds"); }
    std::optional<std::int32_t> RVUnlockSeconds() const { return Value("UGC_RvUnlockSeconds"); }
    std::optional<std::int32_t> BannerUnlockSeconds() const { return Value("UGC_BannerUnlockSeconds"); }

    std::optional<std::int32_t> HardCurrencyStartingValue() const {
        return Value("UGC_HardCurrencyStartingValue");
    }
    std::optional<std::int32_t> PowerupCost1() const { return Value("UGC_Powerup1Cost"); }
    std::optional<std::int32_t> PowerupCost2() const { return Value("UGC_Powerup2Cost"); }
    std::optional<std::int32_t> PowerupCost3() const { return Value("UGC_Powerup3Cost"); }
    std::optional<std::int32_t> PowerupCost4() const { return Value("UGC_Powerup4Cost"); }

private:
    std::optional<std::int32_t> Value(const std::string& key) const;

    bool isConfigured_ = false;
    std::map<std::string, std::int32_t> configuration_;
};

}
