/*
 * Holds the texts by which experiments are looked up and gathers them in one array.
 * ExperimentManager compares such a text whole with the keys of the received configurations and of
 * the player's overrides, so changing a single letter makes those lookups miss. A new constant
 * must also be added to the array by hand: GetAllVariants walks it, and a name left out would
 * still work in GetVariant but be absent from that listing.
 */
#pragma once

#include <string_view>

namespace Zedoza::Game::ExperimentNames {

inline constexpr std::string_view RewardedApp = "rewarded_app";
inline constexpr std::string_view TeamEvents = "team_events";
inline constexpr std::string_view ApsRetryItt = "aps_retry_itt";
inline constexpr std::string_view ApsRetryBanner = "aps_retry_banner";
// StableExperiments has an entry for this one, and GetVariant asks there before it looks at
// received values.
inline constexpr std::string_view ApsRequestBanner = "aps_request_banner";
inline constexpr std::string_view ApsRetryRv = "aps_retry_rv";
// The ending _01, here and below, is part of the key and no variant number; the variant is the
// integer stored under the key.
inline constexpr std::string_view AdIncentAggro = "ad_incent_aggro_01";
// The key has its words in another order than the constant, so search configurations and logs for
// the text.
inline constexpr std::string_view AdLinearRetry = "ad_retry_linear_01";
inline constexpr std::string_view ITTAggro01 = "itt_aggro_01";
inline constexpr std::string_view HardModeCoinTuning = "hard_mode_coin_tuning_01";
inline constexpr std::string_view OptimizeVideoAdsCPM = "optimize_video_ads_cpm_01";
// This key and the next differ in their last digit alone, yet they are separate experiments with
// separate variants.
inline constexpr std::string_view InterstitialFrequencyTW = "interstitial_frequency_tw_01";
inline constexpr std::string_view InterstitialFrequencyTW2 = "interstitial_frequency_tw_02";
inline constexpr std::string_view InitialSubscriptionOffer = "subscription_offer_variant_01";
inline constexpr std::string_view SecondOfferSubscription = "subscription_second_offer_variant_01";
inline constexpr std::string_view FreeReveal = "free_reveal_variant_01";
// StableExperiments settles this on variant 1 for installs from 15 November 2020 on; earlier
// installs still follow the received value.
inline constexpr std::string_view TestExperiment = "test_experiment";
inline constexpr std::string_view RCIntExperiment = "rc_test_int";
inline constexpr std::string_view AppOpenAds = "app_open_ads";
inline constexpr std::string_view MRecAds = "mrec_ads";
inline constexpr std::string_view TWAddBanner = "tw_ad_banner_01";
inline constexpr std::string_view AutoAutoMerge = "auto_auto_merge";
inline constexpr std::string_view ConsentManagementPlatform = "consent_management_platform";
inline constexpr std::string_view DailyBonusRvLadder = "daily_bonus_rv_ladder";
inline constexpr std::string_view UniversalGameConfiguration = "universal_game_configuration";
inline constexpr std::string_view OfferWall = "offerwall";

// In the order in which logs and developers' screens list them.
inline constexpr std::string_view All[] = {RewardedApp,
                                           TeamEvents,
                                           ApsRetryItt,
                                           ApsRetryBanner,
                                           ApsRequestBanner,
                                           ApsRetryRv,
                                           AdIncentAggro,
                                           AdLinearRetry,
                                           ITTAggro01,
                                           HardModeCoinTuning,
                                           OptimizeVideoAdsCPM,
                                           InterstitialFrequencyTW,
                                           InterstitialFrequencyTW2,
                                           InitialSubscriptionOffer,
                                           SecondOfferSubscription,
                                           FreeReveal,
                                           TestExperiment,
                                           RCIntExperiment,
                                           AppOpenAds,
                                           MRecAds,
                                           TWAddBanner,
                                           AutoAutoMerge,
                                           ConsentManagementPlatform,
                                           DailyBonusRvLadder,
                                           UniversalGameConfiguration,
                                           OfferWall};

}
