#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "common/files/json.h"

namespace Zedoza::Game {

// Switches experiments off on devices that are too weak for them.
class ExperimentDeviceRestrictions {
public:
    ExperimentDeviceRestrictions();

    // Reads the tiers of devices, and which tier an experiment asks for.
    void LoadInstrumentationConfiguration(const std::string& rawJson);
    bool IsExperimentDisabledByDeviceRestriction(std::string_view experiment);

private:
    // What a device must have. A minimum of 0 or less asks for nothing.
    struct DeviceTier {
        std::string tierName;
        std::string androidMinOSVersion;
        std::int32_t minSystemMemorySize;    // MB
        std::int32_t minGraphicsMemorySize;  // MB
        std::int32_t minProcessorCount;
        std::int32_t minProcessorFrequency;  // MHz
    };

    void LoadRestrictions(const Json& restrictions);
    bool FallsShortOf(const DeviceTier& tier) const;
    void Report(std::string_view experiment, const DeviceTier& tier) const;

    std::string androidOSVersion_;                                                   // "13"; empty: unknown
    std::map<std::string, DeviceTier> restrictionDeviceTiers_;                       // by name
    std::map<std::string, DeviceTier, std::less<>> experimentDisabledRestrictions_;  // by experiment
    std::set<std::string, std::less<>> experimentRestrictionsLogged_;
};

}
