/*
 * Reads the backend's advert frequency from JSON and decides whether a forced interstitial is due.
 * The player's engagement and progression each select a tuning, from the default set or from the
 * country's set laid over it, and the one with more steps applies. That tuning is then compared
 * with the steps and time recorded at the last forced advert. The configuration has to be loaded
 * first, and callers ask RunTimeFrequencyEnabled before the rest.
 */
#include "ads/mediation/ad_frequency.h"

#include <nlohmann/json.hpp>

#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.AdFrequency");

// Three levels of engagement and three of progression.
constexpr std::size_t AllBuckets = 6;

std::string AdTuning::Describe() const { return Text(Label, " - ", Steps, " or ", Interval, "s"); }

// Never fails as a whole: a bad or unknown bucket is logged and left out, so the set may have
// gaps, which TuningCount reveals. The country serves only for the label.
AdTuningSet AdTuningSet::Parse(const std::string& country, const Json& buckets) {
    AdTuningSet set;
    for (const auto& [name, bucket] : buckets.items()) {
        if (!bucket.is_object()) {
            log.Error("Failed to parse bucket settings for ", name);
            continue;
        }
        const AdTuning tuning{SafeGetInt(bucket, "Steps"), SafeGetInt(bucket, "Interval"),
                              Text(country, "_", name)};
        // Tested before the name, so a bucket whose steps or interval is zero or negative never
        // enters the set.
        if (!tuning.Valid()) log.Error("Failed to parse tuning set for ", name, " tuning was invalid");
        else if (name == "LowProgression") set.Progression[AdTuningProgression::Low] = tuning;
        else if (name == "MediumProgression") set.Progression[AdTuningProgression::Medium] = tuning;
        else if (name == "HighProgression") set.Progression[AdTuningProgression::High] = tuning;
        else if (name == "LowEngagement") set.Engagement[AdTuningEngagement::Low] = tuning;
        else if (name == "MediumEngagement") set.Engagement[AdTuningEngagement::Medium] = tuning;
        else if (name == "HighEngagement") set.Engagement[AdTuningEngagement::High] = tuning;
        else log.Error("Unknown bucket type ", name);
    }
    return set;
}

// Text that holds no JSON object, or no "AdFrequency" section, changes nothing, and the runtime
// frequency stays off.
void AdFrequency::LoadRuntimeConfiguration(std::string_view text) {
    const Json configuration = TryParseJson(text);
    if (!configuration.is_object()) return;
    if (const Json* section = SafeGetDict(configuration, "AdFrequency")) LoadRuntimeAdFrequency(*section);
}

void AdFrequency::LoadRuntimeAdFrequency(const Json& section) {
    isEnabled_ = true;
    // A missing value becomes -1, which no count from zero upwards lies beneath, so no advert is
    // forced by it.
    MinDailyInterstitialViews = SafeGetInt(section, "MinDailyInterstitialViews", -1);
    // The key in the configuration has a different name from the field.
    FauxInterstitialCount = SafeGetInt(section, "FauxRewardedVideoCount", -1);
    if (const Json* countries = SafeGetDict(section, "Buckets"))
        for (const auto& [country, buckets] : countries->items()) {
            // Gaps in a country's set are no error: GetPlayerAdTuning fills them from the default.
            if (!buckets.is_object()) log.Error("Failed to parse runtime ad tuning for ", country);
            else if (country == "Default") defaultSet_ = AdTuningSet::Parse(country, buckets);
            else countryTuning_[country] = AdTuningSet::Parse(country, buckets);
        }
    engagementThresholds_ = SafeGetIntList(section, "EngagementThresholds");
    progressionThresholds_ = SafeGetIntList(section, "ProgressionThresholds");

    // The default set must be complete, since it is the fallback for every player: five buckets
    // out of six turn the feature off. If there is no default at all, RunTimeFrequencyEnabled is
    // false by its own test.
    if (defaultSet_ && defaultSet_->TuningCount() < AllBuckets) {
        log.Error("Disabling runtime ads as we did not correctly map all progression and engagement buckets");
        isEnabled_ = false;
    }
}

AdTuningEngagement AdFrequency::PlayerEngagement() const {
    return GameAdTuning::GetEngagementLevel(*GameState::Player, engagementThresholds_);
}

AdTuningProgression AdFrequency::PlayerProgression() const {
    return GameAdTuning::GetProgressionLevel(*GameState::Player, progressionThresholds_);
}

std::optional<AdTuning> AdFrequency::GetPlayerAdTuning() const {
    const auto engagement = PlayerEngagement();
    const auto progression = PlayerProgression();

    std::optional<AdTuning> byEngagement, byProgression;
    // Overwrites only the levels that the set contains, so a later call takes precedence without
    // losing what an earlier one found.
    const auto takeFrom = [&](const AdTuningSet& set) {
        if (set.Engagement.contains(engagement)) byEngagement = set.Engagement.at(engagement);
        if (set.Progression.contains(progression)) byProgression = set.Progression.at(progression);
    };
    // Default first, country second: the order makes the country win. A player whose place is
    // unknown keeps the default.
    if (defaultSet_) takeFrom(*defaultSet_);
    if (const auto& place = GameState::GeoIp; place && countryTuning_.contains(place->country_iso()))
        takeFrom(countryTuning_.at(place->country_iso()));

    if (!byEngagement && !byProgression) log.Error("Failed to map player to a bucket tuning properly");
    // More steps win, and that tuning applies whole: of 5 steps or 300 seconds by engagement and 8
    // steps or 200 seconds by progression, the result is 8 or 200. On a tie engagement wins. If
    // neither was found, the result is empty.
    if (!byEngagement || (byProgression && byProgression->Steps > byEngagement->Steps)) return byProgression;
    return byEngagement;
}

// A time that was never set lies long ago.
static bool IsDue(const AdTuning& tuning, std::int32_t lastSteps,
                  const google::protobuf::Timestamp& lastTime) {
    // Either limit is enough. With 5 steps or 300 seconds, a player who went from step 40 to 43 in
    // 310 seconds is due by time alone.
    return GameAdTuning::GetSteps(*GameState::Player) - lastSteps >= tuning.Steps ||
           ToSeconds(GameTime::Now() - ToDateTime(lastTime)) >= tuning.Interval;
}

bool AdFrequency::ShouldShowRuntimeAd() const {
    const auto tuning = GetPlayerAdTuning();
    if (!tuning) {
        log.Error("Failed to map player ad tuning - no runtime ads can be shown");
        return false;
    }
    const schema::Player& record = GameState::Player->Record();
    // Goes before the tuning: with a minimum of 3, a player with one view today is due at once,
    // however recent that view was.
    if (record.ads_daily_interstitial_count() < MinDailyInterstitialViews) {
        log.Info("Player is beneath min interstitial count, force an ad");
        return true;
    }
    return IsDue(*tuning, record.ads_last_forced_step_count(), record.ads_last_forced_timestamp());
}

// Uses a fixed tuning and its own pair of record fields, so it depends on neither the loaded
// configuration nor the last ordinary forced advert.
bool AdFrequency::ShouldShowHighCPMRuntimeAd() {
    const schema::Player& record = GameState::Player->Record();
    return IsDue(GetPlayerHighCPMAdTuning(), record.highcpm_ads_last_forced_step_count(),
                 record.highcpm_ads_last_forced_timestamp());
}

}
