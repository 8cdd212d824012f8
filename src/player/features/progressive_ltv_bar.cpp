/*
 * Counts turns into segments and segments into bars, queues an event for each one filled, and sets
 * the length of dynamic bars from ad revenue. A turn enters through IncrementProgressiveLtv; when
 * the bar is full, CompleteBar moves to the next one and BeginBar sizes it with EstimateTurns.
 * That estimate reads the history which TrackAccumulatedLtvPeriod fills, and falls back to the
 * content's default while the history holds no revenue. All progress is kept in the player's
 * record, while the bars themselves are content.
 */
#include "player/features/progressive_ltv_bar.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "common/numbers/integer.h"
#include "common/texts/text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

using Bar = schema::RewardedAppProgressiveLtvBar;
using History = google::protobuf::RepeatedField<std::int32_t>;

constexpr std::int32_t Dynamic = -1;  // in place of a number that is worked out for each player
constexpr int LongestHistory = 200;
constexpr int PeriodsThatReplaceCents = 50;  // older saves kept their history in whole cents

// 2.5 dollars are 250 at 100 units per dollar (cents) and 250,000 at 100,000 (thousandths of a
// cent).
std::int32_t AdRevenueIn(float unitsPerDollar, const schema::Player& record) {
    return RoundToInt(static_cast<float>(record.lifetime_ads_rev_dollars()) * unitsPerDollar);
}

// Drops the oldest entry once there are more than 200, so that an average follows the player's
// recent periods.
void Remember(History& history, std::int32_t amount) {
    history.Add(amount);
    if (history.size() > LongestHistory) history.erase(history.begin());
}

void Note(schema::Player& record, const auto&... parts) {
    *record.mutable_rewarded_progressive_debug_log() += Text(parts...);
}

const schema::RewardedAppComponent& GetConfig(const Player& player) {
    return ComponentsOf(player, KnownETs::FeatureRewardedApp).rewarded_app();
}

// Null while the bars are closed to the player.
const Bar* FindCurrentBar(const Player& player, DateTime now) {
    const schema::RewardedAppComponent& config = GetConfig(player);
    if (!player.IsFeatureUnlocked(KnownETs::FeatureRewardedApp) ||
        !RequirementManager::CheckRequirements(config.progressive_ltv_feature_requirements(), player, now))
        return nullptr;

    const auto& bars = config.progressive_ltv_bars();
    const std::int32_t index = player.Record().rewarded_progressive_ltv_bar_index();
    // Every bar is checked, not just the current one, because BeginBar also divides by the segment
    // length of the bar that follows. A single bar without a positive length closes them all.
    if (index >= 0 && index < bars.size() &&
        std::ranges::all_of(bars, [](const Bar& bar) { return bar.turns_per_bar_segment() > 0; }))
        return &bars[index];
    Logger("Zedoza.Game.RewardedIncrementProgressiveLtvCommand")
        .Error("There is no usable progressive LTV bar ", index);
    return nullptr;
}

// The length of a dynamic bar comes from the record, where BeginBar stored it when the bar began.
std::int32_t GetTotalTurns(const Bar& bar, const schema::Player& record) {
    return bar.total_turns_in_bar() == Dynamic ? record.rewarded_progressive_ltv_bar_total_required_turns()
                                               : bar.total_turns_in_bar();
}

// Amounts in thousandths of a cent.
struct Estimate {
    // Over the player's whole life, not just this bar.
    std::int32_t adRevenue = 0;
    std::int32_t required = 0;  // to be earned within the bar
    std::int64_t historySum = 0;
    // Stays 0 when the default number of turns is used.
    float perTurn = 0;
    std::int32_t turns = 0;
    // How the turns were found, for the stats: "default", "min" or "dynamic".
    std::string type = "default";
};

// Finds what adverts must still earn by the end of the bar. With 300 cents rewarded so far, a
// reward of 200, a margin of 0.5 and an effort of 0.5, the rewards are 500 and the desired revenue
// is 1,000,000. A player who has brought in 4 dollars has earned 400,000, so 300,000 is required.
Estimate EstimateRequiredRevenue(schema::Player& record, const Bar& bar) {
    std::int32_t rewards = bar.accumulated_reward_usd_pennies_for_calculation();
    if (rewards == Dynamic)
        rewards = record.rewarded_progressive_ltv_total_rewarded_usd_pennies() + bar.reward_usd_pennies();
    const std::int32_t desired = RoundToInt(static_cast<float>(rewards) / bar.desired_ltv_margin() * 1000);
    const std::int32_t earned = AdRevenueIn(100'000, record);
    // The difference is taken in 64 bits so that it can't overflow. It is negative for a player
    // who has already earned more than is desired.
    const std::int32_t required =
        RoundToInt(bar.percent_effort_in_bar() * static_cast<float>(std::int64_t{desired} - earned));
    Note(record, "   nextBarEndRewardsCalc: ", rewards, "   desiredLtvAtNextBarEndMilliPennies: ", desired,
         "adsLtvMilliPennies: ", earned, "   requiredLtvForNextBar: ", required);
    return {.adRevenue = earned, .required = required};
}

Estimate EstimateTurns(schema::Player& record, const Bar& bar) {
    Estimate estimate = EstimateRequiredRevenue(record, bar);
    const History& cents = record.rewarded_progressive_periodic_ltv();
    const History& thousandths = record.rewarded_progressive_periodic_ltv_milli_pennies();
    // The longer history is used, and cents win a tie. Cents are scaled by 1000 so that both give
    // the same unit.
    const bool isInCents = thousandths.size() <= cents.size();
    const History& history = isInCents ? cents : thousandths;
    estimate.historySum =
        std::accumulate(history.begin(), history.end(), std::int64_t{0}) * (isInCents ? 1000 : 1);

    // An empty history also ends here, which keeps the division by its size from meeting zero.
    if (estimate.historySum < 1) {
        estimate.turns = bar.default_turns_for_bar();
        Note(record, "   used DefaultTurnsForBar  ltvLast100TurnsMilliPennies: ", estimate.historySum,
             "   RewardedProgressivePeriodicLtv.Count: ", cents.size());
        return estimate;
    }
    estimate.perTurn = static_cast<float>(estimate.historySum) / static_cast<float>(history.size());
    Note(record, "   ltvLast100TurnsMilliPennies: ", estimate.historySum,
         "   ltvPerTurnMilliPennies: ", estimate.perTurn);
    // With 300,000 required and 2,000 per turn this is 150 turns. A negative requirement gives a
    // negative number, which the minimum then replaces.
    const std::int32_t computed = RoundToInt(static_cast<float>(estimate.required) / estimate.perTurn);
    estimate.turns = std::max(computed, bar.min_turns_for_bar());
    estimate.type = computed < bar.min_turns_for_bar() ? "min" : "dynamic";
    return estimate;
}

void BeginBar(schema::Player& record, const Bar& bar) {
    // These values hold for a bar of fixed length; the branch below overwrites the turns and the
    // type for a dynamic one.
    StatsProps props{{StatsProp::progressive_ltv_bar, record.rewarded_progressive_ltv_bar_index() + 1},
                     {StatsProp::total_turns, bar.total_turns_in_bar()},
                     {StatsProp::usd_pennies, bar.reward_usd_pennies()},
                     {StatsProp::type, std::string("default")}};
    if (bar.total_turns_in_bar() == Dynamic) {
        const Estimate estimate = EstimateTurns(record, bar);
        // Rounds up to whole segments, as a bar can only be completed at the end of one: 150 turns
        // in segments of 20 leave 10 over, so 10 more make 160. The sum is taken in 64 bits
        // because rounding up could pass the 32-bit limit.
        const std::int32_t remainder = estimate.turns % bar.turns_per_bar_segment();
        const std::int32_t turns = Saturate(std::int64_t{estimate.turns} +
                                            (remainder == 0 ? 0 : bar.turns_per_bar_segment() - remainder));
        record.set_rewarded_progressive_ltv_bar_total_required_turns(turns);
        Note(record, "   totalTurnsRequiredNextBar: ", turns);

        props[StatsProp::total_turns] = turns;
        props[StatsProp::type] = estimate.type;
        // Stats take cents, so the thousandths are divided by 1000 here and below.
        props[StatsProp::ltv_last_100_turns] = static_cast<float>(estimate.historySum) / 1000;
        props[StatsProp::ltv_per_turn] = estimate.perTurn / 1000;
        props[StatsProp::total_ads_ltv] = static_cast<float>(estimate.adRevenue) / 1000;
        props[StatsProp::required_ltv_for_bar] = static_cast<float>(estimate.required) / 1000;
    }
    Stats::Count(StatsAction::progressive_ltv_new_bar, std::move(props));
}

// The last bar repeats.
void CompleteBar(Player& player, const Bar& bar) {
    schema::Player& record = player.Record();
    const auto& bars = GetConfig(player).progressive_ltv_bars();
    const std::int32_t following = record.rewarded_progressive_ltv_bar_index() + 1;
    record.set_rewarded_progressive_ltv_bar_segment_index(0);
    record.set_rewarded_progressive_ltv_bar_index(std::min(following, bars.size() - 1));
    const Bar& next = bars[record.rewarded_progressive_ltv_bar_index()];

    // Queued after the increment event of the same turn, which the caller has added already.
    auto& event =
        *record.add_rewarded_progressive_queued_events()->mutable_rewarded_progressive_ltv_completed();
    event.set_offer_completed(bar.rewarded_offer_id());
    event.set_reward_usd_pennies(bar.reward_usd_pennies());
    event.set_next_reward_usd_pennies(next.reward_usd_pennies());

    const std::int32_t rewarded =
        record.rewarded_progressive_ltv_total_rewarded_usd_pennies() + bar.reward_usd_pennies();
    // Must be stored before BeginBar, since the estimate for a dynamic bar adds the next reward to
    // this total.
    record.set_rewarded_progressive_ltv_total_rewarded_usd_pennies(rewarded);
    Note(record, record.rewarded_progressive_debug_log().empty() ? "" : "\n", "   segment bar: ", following,
         "   total rewarded pennies: ", rewarded);
    BeginBar(record, next);
}

}

void IncrementProgressiveLtv(Player& player, DateTime now) {
    const Bar* bar = FindCurrentBar(player, now);
    if (!bar) return;
    schema::Player& record = player.Record();
    const std::int32_t segmentTurns = bar->turns_per_bar_segment();
    const std::int32_t progress = record.rewarded_progressive_ltv_progress_within_segment() + 1;
    // Wraps to 0 when the segment is full: with 5 turns per segment, the stored values run 1, 2,
    // 3, 4, 0.
    record.set_rewarded_progressive_ltv_progress_within_segment(progress < segmentTurns ? progress : 0);
    if (progress < segmentTurns) return;

    const std::int32_t fullSegments = record.rewarded_progressive_ltv_bar_segment_index() + 1;
    record.set_rewarded_progressive_ltv_bar_segment_index(fullSegments);
    const std::int32_t totalTurns = GetTotalTurns(*bar, record);
    // A first bar that is dynamic was never sized.
    const float segments =
        totalTurns > 0 ? static_cast<float>(totalTurns) / static_cast<float>(segmentTurns) : 1;
    auto& event =
        *record.add_rewarded_progressive_queued_events()->mutable_rewarded_progressive_ltv_incremented();
    // With 160 turns in segments of 20 there are 8 segments, so the third one moves the fill from
    // 0.25 to 0.375.
    event.set_progress_fill_before(static_cast<float>(fullSegments - 1) / segments);
    event.set_progress_fill_now(static_cast<float>(fullSegments) / segments);
    event.set_reward_usd_pennies(bar->reward_usd_pennies());

    // Passes at the first segment that reaches the total, so a fixed 25 turns in segments of 10
    // need three. A dynamic bar that was never sized has a total of 0 and is completed by its
    // first full segment.
    if (std::int64_t{fullSegments} * segmentTurns >= totalTurns) CompleteBar(player, *bar);
}

void DEBUG_IncrementProgressiveLtvBarNearlyFull(Player& player, DateTime now) {
    const Bar* bar = FindCurrentBar(player, now);
    if (!bar) return;
    schema::Player& record = player.Record();
    // With 160 turns in segments of 20 this is 7 full segments; with 19 turns in the eighth, the
    // next turn completes the bar. The maximum below keeps progress from going back, also for an
    // unsized bar, where this is -1.
    const std::int32_t lastSegment = GetTotalTurns(*bar, record) / bar->turns_per_bar_segment() - 1;
    record.set_rewarded_progressive_ltv_bar_segment_index(
        std::max(lastSegment, record.rewarded_progressive_ltv_bar_segment_index()));
    record.set_rewarded_progressive_ltv_progress_within_segment(bar->turns_per_bar_segment() - 1);
}

void InitProgressiveLtv(Player& player) {
    schema::Player& record = player.Record();
    // The flag is needed because a tracked total of 0 is also what a player without ad revenue
    // has.
    if (record.rewarded_progressive_total_ltv_init()) return;
    record.set_rewarded_progressive_total_tracked_ltv(AdRevenueIn(100, record));
    record.set_rewarded_progressive_total_ltv_init(true);
}

void TrackAccumulatedLtvPeriod(Player& player) {
    schema::Player& record = player.Record();
    History& cents = *record.mutable_rewarded_progressive_periodic_ltv();
    History& thousandths = *record.mutable_rewarded_progressive_periodic_ltv_milli_pennies();
    // Only saves that already have entries in cents go on with them. Both histories grow until the
    // finer one has 50 entries; the next call then clears the cents, and from there on this block
    // is skipped.
    if (record.rewarded_progressive_total_tracked_ltv() > 0 && !cents.empty()) {
        if (thousandths.size() < PeriodsThatReplaceCents) {
            const std::int32_t total = AdRevenueIn(100, record);
            Remember(cents, total - record.rewarded_progressive_total_tracked_ltv());
            record.set_rewarded_progressive_total_tracked_ltv(total);
        } else {
            cents.Clear();
        }
    }
    const double dollars = record.lifetime_ads_rev_dollars();
    // A rise from 1.25 to 1.2534 dollars is remembered as 340. The total is kept as a double
    // because whole cents would lose such amounts.
    Remember(thousandths,
             Saturate((dollars - record.rewarded_progressive_total_tracked_ltv_double()) * 100 * 1000));
    record.set_rewarded_progressive_total_tracked_ltv_double(dollars);
}

}
