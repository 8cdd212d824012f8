#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "content/configuration_values.h"
#include "content/experiments/experiment_device_restrictions.h"

namespace schema {
class Player;
}

namespace Zedoza::Game {

// Answers which variant of an experiment the player sees. 0: none, or the feature is off.
class ExperimentManager {
public:
    // The player's record must outlive the manager.
    explicit ExperimentManager(const schema::Player& player) : player_(player) {}

    void LoadInstrumentationConfiguration(const std::string& rawJson) {
        deviceRestrictions_.LoadInstrumentationConfiguration(rawJson);
    }

    // Among the values, a variant's key is its experiment's name.
    void ReceiveRemoteConfig(const ConfigurationValues& values);
    void ReceiveQuarvaneConfig(const ConfigurationValues& values);

    // The developers' overrides count once the maker's configuration is here.
    std::int32_t GetVariant(std::string_view experiment, std::int32_t defaultVariant = 0,
                            bool areOverridesAllowed = true);
    std::map<std::string, std::int32_t> GetAllVariants();
    bool IsExperimentDisabledByDeviceRestriction(std::string_view experiment) {
        return deviceRestrictions_.IsExperimentDisabledByDeviceRestriction(experiment);
    }

    // Waits for developers' tools, like the next.
    bool RemoteConfigLoaded() const { return isRemoteConfigLoaded_; }
    bool QuarvaneConfigLoaded() const { return isQuarvaneConfigLoaded_; }

private:
    void SetVariants(const ConfigurationValues& values);

    const schema::Player& player_;
    std::map<std::string, std::int32_t, std::less<>> variants_;
    bool isRemoteConfigLoaded_ = false;
    bool isQuarvaneConfigLoaded_ = false;
    ExperimentDeviceRestrictions deviceRestrictions_;
};

}
