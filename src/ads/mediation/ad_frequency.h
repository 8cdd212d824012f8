#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "player/features/ad_tuning.h"

namespace Zedoza::Game {

// A forced advert is due after so many steps of progress or so many seconds, whichever comes first.
struct AdTuning {
    std::int32_t Steps = 0;
    std::int32_t Interval = 0;  // seconds
    std::string Label;

    bool Valid() const { return Steps > 0 && Interval > 0; }
    std::string Describe() const;  // "Default_LowEngagement - 5 or 300s"
};

// The buckets of one country.
struct AdTuningSet {
    std::map<AdTuningEngagement, AdTuning> Engagement;
    std::map<AdTuningProgression, AdTuning> Progression;

    [[nodiscard]] static AdTuningSet Parse(const std::string& country, const Json& buckets);
    std::size_t TuningCount() const { return Engagement.size() + Progression.size(); }
};

// How often the backend wants interstitials, by how much the player plays and how far they have come.
class AdFrequency {
public:
    void LoadRuntimeConfiguration(std::string_view text);
    bool RunTimeFrequencyEnabled() const { return isEnabled_ && GameAdTuning::Enabled && defaultSet_; }

    // Only while it is enabled.
    std::optional<AdTuning> GetPlayerAdTuning() const;
    bool ShouldShowRuntimeAd() const;
    AdTuningEngagement PlayerEngagement() const;
    AdTuningProgression PlayerProgression() const;

    static AdTuning GetPlayerHighCPMAdTuning() { return {3, 120, "HighCPM"}; }
    static bool ShouldShowHighCPMRuntimeAd();

    // For how many of the player's first rewarded videos an interstitial may stand in.
    std::int32_t FauxInterstitialCount = 0;
    std::int32_t MinDailyInterstitialViews = 0;

private:
    void LoadRuntimeAdFrequency(const Json& section);

    bool isEnabled_ = false;
    std::optional<AdTuningSet> defaultSet_;
    std::map<std::string, AdTuningSet> countryTuning_;
    std::vector<std::int32_t> engagementThresholds_;
    std::vector<std::int32_t> progressionThresholds_;
};

}
