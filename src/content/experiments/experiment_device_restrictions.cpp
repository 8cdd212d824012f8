/*
 * Compares the device's hardware and Android version with minimums read from JSON and answers
 * whether an experiment must stay off. Loading first fills a map of tiers by name, then copies the
 * tier that an experiment refers to into a second map, and queries look at that second map alone.
 * Before a load, every query therefore answers false. The Android version text is taken once, at
 * construction, while the other device values are read again at each query.
 */
#include "content/experiments/experiment_device_restrictions.h"

#include <nlohmann/json.hpp>
#include <ranges>
#include <regex>
#include <vector>

#include "common/texts/parse.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/device/device.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Game.ExperimentDeviceRestrictions");

// Changes nothing but the log; it is IsBelow that leaves such a value out of the comparison.
void LogIfUnknown(std::string_view what, std::int32_t value) {
    if (value > 0) return;
    log.Info(what, " reported as <= 0, we will treat this as unknown and not restrict based on it: ", value);
}

// Captures just the digits right after the phrase, so "Android OS 8.1.0" gives "8". Without the
// phrase the result is empty, which later switches the version check off.
std::string FindAndroidVersion(const std::string& operatingSystem) {
    static const std::regex pattern("Android OS ([0-9]*)", std::regex::icase);
    std::smatch match;
    if (std::regex_search(operatingSystem, match, pattern)) return match[1];
    log.Error("Couldn't find any matching groups for the Android OS version: ", operatingSystem);
    return {};
}

// Two to four numbers, of which missing ones count as lowest; empty for a text that is no version.
std::vector<std::int32_t> ConstructVersion(const std::string& text) {
    if (text.empty()) return {};
    std::vector<std::int32_t> version;
    for (const auto part : std::views::split(text, '.')) {
        const auto number = ParseInteger<std::int32_t>(std::string_view(part.begin(), part.end()));
        if (!number || *number < 0 || version.size() == 4) {
            log.Error("Failed to parse version: ", text, " Exception: not a version");
            return {};
        }
        version.push_back(*number);
    }
    // Vectors compare element by element and a shorter one ranks lower when the rest is equal.
    // Without the added 0, "13" would count as below "13.0".
    if (version.size() == 1) version.push_back(0);
    return version;
}

// What the device doesn't tell restricts nothing.
bool IsBelow(std::int32_t deviceValue, std::int32_t minimum) {
    // With a minimum of 3072, a device value of 2048 is below, and 0 is not because it is unknown.
    // A minimum of -1 can't exceed a positive device value, so it restricts nothing.
    return deviceValue > 0 && deviceValue < minimum;
}

}

ExperimentDeviceRestrictions::ExperimentDeviceRestrictions()
    : androidOSVersion_(FindAndroidVersion(Device::Current().operatingSystem)) {
    const Device& device = Device::Current();
    LogIfUnknown("System memory", device.systemMemorySize);
    LogIfUnknown("Graphics memory", device.graphicsMemorySize);
    LogIfUnknown("Processor count", device.processorCount);
    LogIfUnknown("Processor frequency", device.processorFrequency);
    log.Info("Initialized ExperimentDeviceRestrictions with values: SystemMemorySize: ",
             device.systemMemorySize, " GraphicsMemorySize: ", device.graphicsMemorySize,
             " ProcessorCount:", device.processorCount, " ProcessorFrequency:", device.processorFrequency,
             " AndroidOSVersion: ", androidOSVersion_, " iOSVersion: ");
}

// Where a section on the path is missing, the load ends and both maps stay as they were.
void ExperimentDeviceRestrictions::LoadInstrumentationConfiguration(const std::string& rawJson) {
    const Json payload = TryParseJson(rawJson);
    if (!payload.is_object())
        return log.Error("Failed to parse instrumentation payload, was not a dictionary");
    const Json* experiments = SafeGetDict(payload, "Experiments");
    const Json* restrictions = experiments ? SafeGetDict(*experiments, "ExperimentRestrictions") : nullptr;
    if (restrictions) LoadRestrictions(*restrictions);
}

// Tiers must be read before the experiments, which look them up by name. Neither map is cleared,
// so a second load adds entries or replaces those of the same name, and an experiment it doesn't
// mention keeps its earlier restriction.
void ExperimentDeviceRestrictions::LoadRestrictions(const Json& restrictions) {
    if (const Json* tiers = SafeGetDict(restrictions, "DeviceTiers")) {
        for (const auto& [name, tier] : tiers->items()) {
            if (!tier.is_object()) {
                log.Error(
                    "Experiment Instrumentation Config Restrictions DeviceTier wasn't a dictionary for "
                    "tier: ",
                    name);
                continue;
            }
            // The default of -1 makes a missing minimum ask for nothing. An empty Android version
            // does the same, since it becomes an empty vector and no version ranks below that.
            restrictionDeviceTiers_[name] = {
                .tierName = name,
                .androidMinOSVersion = SafeGetString(tier, "AndroidMinOSVersion"),
                .minSystemMemorySize = SafeGetInt(tier, "MinSystemMemorySize", -1),
                .minGraphicsMemorySize = SafeGetInt(tier, "MinGraphicsMemorySize", -1),
                .minProcessorCount = SafeGetInt(tier, "MinProcessorCount", -1),
                .minProcessorFrequency = SafeGetInt(tier, "MinProcessorFrequency", -1),
            };
        }
    }

    const Json* disabled = SafeGetDict(restrictions, "ExperimentDisabledConfigs");
    if (!disabled) return;
    for (const auto& [experiment, config] : disabled->items()) {
        if (!config.is_object()) {
            log.Error(
                "Experiment Instrumentation Config Restrictions disabled config wasn't a dictionary for "
                "experiment: ",
                experiment);
            continue;
        }
        const std::string tierName = SafeGetString(config, "device_tier");
        const auto tier = restrictionDeviceTiers_.find(tierName);
        // The tier is stored as a copy, so replacing a tier in a later load reaches an experiment
        // only if that load lists the experiment again.
        if (tier == restrictionDeviceTiers_.end())
            log.Error("Experiment Instrumentation Config references a missing device tier, for experiment: ",
                      experiment, " and device tier: ", tierName);
        else experimentDisabledRestrictions_[experiment] = tier->second;
    }
}

bool ExperimentDeviceRestrictions::IsExperimentDisabledByDeviceRestriction(std::string_view experiment) {
    const auto tier = experimentDisabledRestrictions_.find(experiment);
    if (tier == experimentDisabledRestrictions_.end() || !FallsShortOf(tier->second)) return false;
    // The insertion succeeds only the first time, so an experiment is counted once in this
    // object's life however often it is asked about.
    if (experimentRestrictionsLogged_.emplace(experiment).second) Report(experiment, tier->second);
    return true;
}

bool ExperimentDeviceRestrictions::FallsShortOf(const DeviceTier& tier) const {
    const Device& device = Device::Current();
    // Versions are compared as numbers because as text "9" would rank above "10". One shortfall
    // among the five checks is enough, and an unknown device version skips the last.
    const auto version = ConstructVersion(androidOSVersion_);
    return IsBelow(device.graphicsMemorySize, tier.minGraphicsMemorySize) ||
           IsBelow(device.systemMemorySize, tier.minSystemMemorySize) ||
           IsBelow(device.processorCount, tier.minProcessorCount) ||
           IsBelow(device.processorFrequency, tier.minProcessorFrequency) ||
           (!version.empty() && version < ConstructVersion(tier.androidMinOSVersion));
}

void ExperimentDeviceRestrictions::Report(std::string_view experiment, const DeviceTier& tier) const {
    const Device& device = Device::Current();
    Stats::Count(StatsAction::experiment_device_restricted,
                 {{StatsProp::experiment_name, std::string(experiment)},
                  {StatsProp::tier_name, tier.tierName},
                  {StatsProp::system_memory, device.systemMemorySize},
                  {StatsProp::graphics_memory, device.graphicsMemorySize},
                  {StatsProp::processor_count, device.processorCount},
                  {StatsProp::processor_frequency, device.processorFrequency},
                  {StatsProp::os_version, device.operatingSystem},
                  {StatsProp::android_version, androidOSVersion_},
                  {StatsProp::device_model, device.model}});
}

}
