#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/files/json.h"

namespace Zedoza::Game {

// The names under which the configuration lists its ad units.
inline constexpr std::string_view AdPlacementRewardedVideo = "RewardedVideo";
inline constexpr std::string_view AdPlacementHighCPMRewardedVideo = "HighCPMRewardedVideo";
inline constexpr std::string_view AdPlacementOtherInterstitial = "OtherInterstitial";
inline constexpr std::string_view AdPlacementHighCPMInterstitial = "HighCPMInterstitial";
inline constexpr std::string_view AdPlacementMainAdBar = "MainAdBar";
inline constexpr std::string_view AdPlacementAppOpen = "AppOpen";
inline constexpr std::string_view AdPlacementMRec = "MRec";

// One ad unit, or one slot of header bidding.
struct AdPlacementSettings {
    std::string PlacementName;  // its id
    std::string PlacementFriendlyName;
    std::string PlacementSize = {};
    std::string PlacementPosition = {};
    std::string PlacementColor = {};
    std::string PlacementStatsName = {};  // "highcpm" marks a unit that pays well
    std::string ExperimentToSetEnabled = {};
    bool Enabled = false;

    static std::optional<AdPlacementSettings> Parse(const Json& object, std::string friendlyName);
    void SetEnabledFromExperiment();

    const std::string& GetStatsPlacementName() const {
        return PlacementStatsName.empty() ? PlacementName : PlacementStatsName;
    }
};

struct AdProviderSettings {
    std::string ApiKey;
    std::string AppId;
};

// The adverts of one platform. Placements keep the order of the text, which decides what is shown first.
struct PlatformAdSettings {
    using PlacementList = std::vector<AdPlacementSettings>;

    std::string PlatformName;
    std::string MediationKey;
    std::string AmazonAPSAppId;  // empty: no header bidding
    std::string IronSrcAppKey;   // empty: nobody watches the adverts' quality
    bool Enabled = false;
    PlacementList Placements;
    PlacementList AmazonAPSPlacements;
    std::map<std::string, AdProviderSettings> Providers;

    [[nodiscard]] static std::optional<PlatformAdSettings> Parse(const Json& object,
                                                                 std::string platformName);
    void OnPlayerExperimentsLoaded();

    PlacementList GetMappedPlacements(std::string_view friendlyName, bool excludeDisabled) const;
    std::optional<AdPlacementSettings> GetFirstEnabledMappedPlacement(std::string_view friendlyName) const;
    std::string GetAmazonAPSSlotUUIDBySlotName(std::string_view slotName) const;  // empty without one
    std::optional<std::string> GetStatsPlacementNameFromAdUnitId(std::string_view adUnitId) const;
    bool IsAdUnitHighcpm(std::string_view adUnitId) const {
        return GetStatsPlacementNameFromAdUnitId(adUnitId) == "highcpm";
    }

    // The unit that the remote configuration puts in this one's place, else this one.
    std::string ApplyOverride(std::string adUnitId);
    // From now on the override comes first among the units of its original's name.
    void AssertOverrideExists(const std::string& adUnitId, const std::string& overrideId);
};

struct AdSettings {
    std::map<std::string, PlatformAdSettings> PlatformSettings;  // "iOS" and "Android"

    // What service discovery sent, else the built-in copy. What is wrong with them is logged.
    static std::optional<AdSettings> Load();
    static std::optional<AdSettings> LoadFromRaw(std::string_view text);
};

}
