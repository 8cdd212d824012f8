/*
 * Decides by percentage which counts are sent. Init lays down a rate for each known action,
 * LoadInstrumentConfiguration puts configured rates, country multipliers and exclusions over them,
 * and ShouldFireCount compares the resulting rate with a sample value. Init has to come before the
 * configuration, because it replaces the whole rate table. UserPercentageAnalyticsSampler derives
 * its sample value from the user's id, so the same player gives the same value each time.
 */
#include "analytics/providers/analytics_samplers.h"

#include <QByteArray>
#include <nlohmann/json.hpp>

#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_state.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

void PercentageValueAnalyticsSampler::Init() {
    // Assigning the table discards earlier rates. An action without an entry falls back to the
    // Wildcard, here 1 percent.
    rates_ = {{Wildcard, 1}, {"att", 100}, {"att_native", 100}};
    const auto add = [this](float rate, std::initializer_list<StatsAction> actions) {
        for (const StatsAction action : actions) AddOrOverwriteConfig(NameOf(action), rate);
    };
    using enum StatsAction;
    // clang-format off
    add(100, {iap_transaction_initiated, iap_transaction_completed, iap_transaction_failed,
        iap_transaction_failed_no_mapping, subscription_transaction_initiated,
        subscription_transaction_completed, subscription_transaction_failed,
        subscription_transaction_failed_no_mapping, interstitial_impression_ecpm,
        interstitial_impression_ecpm_highcpm, rewarded_impression_ecpm, rewarded_impression_ecpm_highcpm, dau,
        prestige});
    add(5, {load_complete, interstitial_attempt_to_show, rewarded_attempt_to_show});
    add(10, {banner_clicked, leagues_view_divisions, interstitial_planner_prompt});
    // The same rate as the Wildcard has at first, but listed by name: a configured BaseSampleRate
    // changes the Wildcard and leaves these at 1.
    add(1, {load_step_complete, load_step_failed, interstitial_impression, interstitial_clicked,
        interstitial_load_started, interstitial_load_succeeded, interstitial_load_failed,
        interstitial_load_failed_highcpm, rewarded_impression, rewarded_clicked, rewarded_load_started,
        rewarded_load_succeeded, rewarded_load_failed, rewarded_load_failed_highcpm, banner_impression,
        ad_rev_milestone, leagues_add_points, chat_send_message, chat_receive_message,
        chat_send_canned_message, chat_receive_canned_message, fps, low_memory_alert});
    // The comparison in Decide is strict, so at rate 0 no sample value from 0 up can pass,
    // whatever the country's multiplier.
    add(0, {interstitial_load_started_highcpm, interstitial_load_succeeded_highcpm,
        rewarded_load_started_highcpm, rewarded_load_succeeded_highcpm, leagues_start_tutorial,
        forced_restart, econ_wallet, iap_catalog_loaded, att_prompt, att_prompt_soft_accept,
        att_prompt_soft_cancel, att_native_result, motd_view, motd_click, app_soft_review_clicked,
        app_soft_review_displayed, app_soft_review_dismissed, app_soft_review_feedback_displayed,
        app_soft_review_feedback_dismissed, xpromo_viewed, xpromo_dismissed, xpromo_clicked, profile_updated,
        application_start, application_suspend, application_resume, popup_opened, popup_closed,
        daily_puzzle_start, daily_puzzle_retry, daily_puzzle_resume, shop_change_tab,
        shop_begin_currency_purchase, shop_begin_iap_purchase, level_complete, level_start, powerup_gumdrops,
        powerup_bullseye, powerup_rockets, powerup_bunnies, play_incorrect_word, play_word,
        daily_bonus_eligible, daily_bonus_claim, bonus_word_capped, pn_prompt});
    // clang-format on
}

IAnalyticsSampler::Decision PercentageValueAnalyticsSampler::ShouldFireCount(const std::string& action) {
    if (!isEnabled_) return {false, 0};
    // While IsSampleRateSet is false the rates aren't consulted and the default Decision is the
    // answer.
    return IsSampleRateSet() ? Decide(action) : Decision{};
}

IAnalyticsSampler::Decision PercentageValueAnalyticsSampler::Decide(const std::string& action) {
    const float rate = GetSampleRate(action);
    // A sample value of 34.21 passes at a rate of 35 but not at 34. The rate goes along with the
    // answer, with the country's multiplier already in it.
    return {GetSampleCompareValue() < rate, rate};
}

float PercentageValueAnalyticsSampler::GetSampleRate(const std::string& action) const {
    const auto rule = rates_.find(rates_.contains(action) ? action : Wildcard);
    // An unlisted action at a Wildcard of 1 in a country with multiplier 5 gets 5 percent. The 100
    // applies only if even the Wildcard has no entry. The product isn't capped: 100 times 2 is
    // 200, which any value below 100 passes.
    return (rule == rates_.end() ? 100 : rule->second) * GetSampleRateMultiplier(action);
}

float PercentageValueAnalyticsSampler::GetSampleRateMultiplier(const std::string& action) const {
    // Without a known place the key is "UNKNOWN", which the configuration can give a multiplier
    // like any country. An excluded action keeps its plain rate everywhere.
    const auto country = multipliers_.find(GameState::GeoIp ? GameState::GeoIp->country_iso() : "UNKNOWN");
    return country == multipliers_.end() || countrySamplingExcludedActions_.contains(action)
               ? 1
               : country->second;
}

void PercentageValueAnalyticsSampler::LoadInstrumentConfiguration(const Json& section) {
    // A section without "Enabled" leaves the switch as it was.
    isEnabled_ = SafeGetBool(section, "Enabled", isEnabled_);
    // The default of -1 marks a missing rate, so a configured 0 is accepted and a negative one is
    // ignored.
    if (const float rate = SafeGetFloat(section, "BaseSampleRate", -1); rate >= 0)
        AddOrOverwriteConfig(Wildcard, rate);
    if (const Json* countries = SafeGetDict(section, "CountryModifiers"))
        for (const auto& [iso, multiplier] : countries->items())
            if (multiplier.is_number()) AddOrOverwriteCountryConfig(iso, multiplier);
    // Exclusions are only added here: a later section that omits an action doesn't withdraw it.
    if (const Json* actions = SafeGetList(section, "CountrySamplingExclusionActions"))
        for (const Json& action : *actions)
            if (action.is_string()) countrySamplingExcludedActions_.insert(action.get<std::string>());
    // Read after BaseSampleRate, so an entry without an "Action", which stands for the Wildcard,
    // replaces that rate.
    if (const Json* samplers = SafeGetList(section, "Samplers"))
        for (const Json& sampler : *samplers)
            if (sampler.is_object() && SafeGetFloat(sampler, "Rate", -1) >= 0)
                AddOrOverwriteConfig(SafeGetString(sampler, "Action", Wildcard),
                                     SafeGetFloat(sampler, "Rate"));
}

// The digits that change fastest count most, so that neighbouring ids spread evenly: 1234 gives 34.21.
void UserPercentageAnalyticsSampler::SetUserId(std::int64_t userId) {
    // Reversing the leading digits puts the fastest of them first after the point: 987654 splits
    // into 9876 and 54 and gives 54.6789. An id below 100 has no leading digits, so 7 gives 7.0.
    const std::string digits = std::to_string(userId / 100);
    // QByteArray reads numbers in the C locale, so the point is a decimal point whatever language
    // the device uses.
    const float fraction =
        QByteArray::fromStdString("0." + std::string(digits.rbegin(), digits.rend())).toFloat();
    userSampleValue_ = static_cast<float>(userId % 100) + fraction;
    // Needed beside the value, because 0 is also what the id 0 gives.
    isUserIdSet_ = true;
}

}
