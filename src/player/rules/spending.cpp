/*
 * Keeps the player's totals of money spent and advert revenue, and derives counts, dollar amounts
 * and the advert status from them. Purchases and subscriptions are added up in separate cent
 * totals that are joined only when read. The tracking functions write to the player's record, and
 * two of them also notify the current surroundings.
 */
#include "player/rules/spending.h"

#include <algorithm>
#include <cmath>

#include "common/texts/text.h"
#include "player/player.h"
#include "player/player_surroundings.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

void TrackPurchase(Player& player, std::int32_t productEtid) {
    // The count goes by name and rises even for a product that the content doesn't know. The cents
    // need the template, since the price comes from there.
    player.IncrementCounter(SavedCounters::Purchased(player.GetEntityTemplateName(productEtid)), 1);
    if (const schema::EntityTemplate* product = player.GetEntityTemplateById(productEtid))
        player.Record().set_lifetime_spend_cents(player.Record().lifetime_spend_cents() +
                                                 product->components().iap().msrp_pennies());
}

void TrackSubscriptionPurchase(Player& player, std::int32_t productEtid) {
    const schema::EntityTemplate* product = player.GetEntityTemplateById(productEtid);
    // Without a template there is no price to book, and the surroundings hear nothing either.
    if (!product) return;
    player.Record().set_lifetime_spend_subscription_cents(
        player.Record().lifetime_spend_subscription_cents() + product->components().iap().msrp_pennies());
    PlayerSurroundings::Current().OnSubscriptionPurchased(*product);
}

std::int32_t GetIAPPurchaseCount(const Player& player) {
    // The counter name made for an empty product name serves as the common beginning of the
    // purchase counters. This holds only as long as the product's name comes last in it.
    const std::string beginning = SavedCounters::Purchased("");
    std::int32_t count = 0;
    for (const auto& [name, value] : player.Record().counters())
        if (name.starts_with(beginning)) count += value;
    return count;
}

std::int32_t GetLifetimeSpendCents(const Player& player) {
    // One side is widened first, so the sum is made in 64 bits and can't overflow before Saturate
    // narrows it.
    return Saturate(std::int64_t{player.Record().lifetime_spend_cents()} +
                    player.Record().lifetime_spend_subscription_cents());
}

float GetTotalLifetimeIapSpendDollars(const Player& player) {
    return player.Record().lifetime_spend_cents() / 100.0f;
}

float GetTotalLifetimeSubscriptionSpendDollars(const Player& player) {
    return player.Record().lifetime_spend_subscription_cents() / 100.0f;
}

double GetTotalLifetimeAdsRevDollars(const Player& player) {
    return player.Record().lifetime_ads_rev_dollars();
}

float GetTotalLifetimeValueDollars(const Player& player) {
    return static_cast<float>(GetLifetimeSpendCents(player) / 100.0 + GetTotalLifetimeAdsRevDollars(player));
}

std::string GetRevCode(const Player& player) {
    // Rounds up, so even a few cents show as 1 and 0 means that nothing was paid. Totals of 1199
    // and 2999 cents become 12 and 30.
    const auto wholeDollars = [](float dollars) { return static_cast<std::int64_t>(std::ceil(dollars)); };
    return Text("(", wholeDollars(GetTotalLifetimeIapSpendDollars(player)), "-",
                wholeDollars(GetTotalLifetimeSubscriptionSpendDollars(player)),
                player.IsSubscriptionActive() ? "s)" : ")");
}

bool AreAdsDisabled(const Player& player) { return !AreAdsDisabledReason(player).empty(); }

// The first reason that applies wins, so a free account that also subscribes is reported as
// gratis_account. AreAdsDisabled rests on this answer, so a new reason added here also turns the
// adverts off.
std::string AreAdsDisabledReason(const Player& player) {
    if (player.GetCounterValue(SavedCounters::AdvertsDisabled) > 0) return "admin_disabled";
    if (player.Record().gratis_account()) return "gratis_account";
    if (!player.IsSubscriptionActive()) return "";
    return IsSubscriptionOnTrial(player, GameTime::Now()) ? "subscriber_trial" : "subscriber";
}

// The pointer leads into the player's record, so it must not outlive the entry. Null means that
// the ladder has no state yet.
const schema::AdLadderState* GetAdLadderState(const Player& player, std::int32_t ladderEtid) {
    const auto ladder = player.Record().ad_ladders().find(ladderEtid);
    return ladder == player.Record().ad_ladders().end() ? nullptr : &ladder->second;
}

void RecordAdRevenue(Player& player, const std::string& category, float observedCpm, DateTime time,
                     bool isHighCpm) {
    constexpr int MostSamples = 100;  // every save carries them
    // The remote value is held between 0 and 100, so a negative setting can't reach the count of
    // samples to keep.
    const int samples = std::clamp(Environment::RemoteInt("ad_cpm_samples", 50), 0, MostSamples);
    const auto record = [&](const std::string& name) {
        auto& records = *(*player.Record().mutable_ad_revenue_records())[name].mutable_records();
        schema::AdRevenueRecord& added = *records.Add();
        added.set_observed_cpm(observedCpm);
        *added.mutable_recorded_on() = ToTimestamp(time);
        // New samples go to the end and the surplus is cut from the front. If the limit falls from
        // 50 to 20, the next sample makes 51 and 31 go at once.
        if (records.size() > samples) records.DeleteSubrange(0, records.size() - samples);
    };
    // Other categories are recorded twice, under the name with its suffix and under the plain one,
    // so they can be averaged apart or together.
    if (category != "banner") record(category + (isHighCpm ? "_high" : "_default"));
    record(category);
}

float GetAverageCPM(const Player& player, const std::string& category, std::int32_t maxSamples) {
    const auto found = player.Record().ad_revenue_records().find(category);
    if (found == player.Record().ad_revenue_records().end() || found->second.records().empty()) return 0;
    // At least one sample is asked for and the list isn't empty here, so the division below never
    // meets 0.
    const int count = std::min(std::max(maxSamples, 1), found->second.records_size());
    float sum = 0;
    for (int i = 0; i < count; ++i) sum += found->second.records(i).observed_cpm();
    return sum / static_cast<float>(count);
}

void TrackAdsRevenue(Player& player, double dollars, const std::string& currency) {
    const double before = player.Record().lifetime_ads_rev_dollars();
    player.Record().set_lifetime_ads_rev_dollars(before + dollars);
    // Reports how many half-dollar steps the running total has gained: from 0.5 to 1.5 dollars is
    // 3 - 1 = 2. Taking the difference of totals lets small amounts add up to a step that none of
    // them would reach alone.
    const auto halves = [](double amount) { return Saturate(amount * 2); };
    PlayerSurroundings::Current().OnAdRevenue(dollars, currency, halves(before + dollars) - halves(before));
}

void LogIttFeedback(Player& player, bool isSuccess) {
    schema::Player& record = player.Record();
    // The flag tells a score that was never set from one that has fallen to 0. The score starts at
    // 100, a failure takes 2 and a success gives back 4, so 100 goes to 98 and then to 100, not
    // 102.
    if (!record.itt_quality_score_init()) {
        record.set_itt_quality_score_init(true);
        record.set_itt_quality_score(100);
    }
    record.set_itt_quality_score(std::clamp(record.itt_quality_score() + (isSuccess ? 4 : -2), 0, 100));
}

}
