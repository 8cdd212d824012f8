/*
 * Clears or shortens dates in a save that lie further ahead than the rules allow, as they do when
 * the clock ran ahead while they were written. ForgetFutureDates builds a Calendar from the
 * present time and the last time the save was in use, then hands it to the four checks. A moment
 * that should be past gets a minute of tolerance; an end still to come also gets the longest wait
 * that the content permits. Those limits come from templates, so the content must be there first.
 */
#include <algorithm>
#include <chrono>

#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

using std::chrono::seconds;
using namespace std::chrono_literals;

class Calendar {
public:
    // The delay is how far the clock has gone back since the save was last in use: last seen at
    // 15:00 and now 12:00 give 3 hours. It is 0 if time went forward, and a day at most.
    explicit Calendar(DateTime now, DateTime lastSeen = {})
        : now_(now), delay_(std::clamp<TimeSpan>(lastSeen - now, 0h, 24h)) {}

    // A wait of 10 minutes that is checked at 12:00 may end at 12:11 at the latest.
    bool IsFalse(DateTime date, seconds longestWait = {}) const {
        return date > now_ + ClockError + longestWait;
    }
    // One that was never set lies long ago.
    bool IsFalse(const google::protobuf::Timestamp& date, seconds longestWait = {}) const {
        return IsFalse(ToDateTime(date), longestWait);
    }
    // Of what the player would lose by it. If the clock has gone back some hours, it may be this start's that
    // is wrong, and nothing is cut off.
    bool IsFalseEnd(const google::protobuf::Timestamp& end, seconds longest) const {
        // With a longest run of 2 hours and a delay of 3, an end up to 5 hours and a minute ahead
        // stands.
        return IsFalse(end, longest + std::chrono::ceil<seconds>(delay_));
    }
    // What was bought or earned runs on as long as its rules allow by now.
    void Shorten(google::protobuf::Timestamp& end, seconds longest) const {
        // The new end leaves out the delay: in that same case, one 6 hours ahead becomes 2 hours.
        if (IsFalseEnd(end, longest)) end = ToTimestamp(now_ + longest);
    }

private:
    // Two starts set the game's clock a little differently.
    static constexpr std::chrono::minutes ClockError{1};

    DateTime now_;
    TimeSpan delay_;
};

// The cooldown map mixes booster ids and power-up slot ids, so the id decides which limit holds.
// For a booster it is the full pile of stacks, as CanActiveBooster allows no more.
seconds LongestCooldown(const Player& player, std::int32_t id) {
    if (schema::Booster_IsValid(id)) {
        const auto booster = static_cast<schema::Booster>(id);
        return seconds(std::int64_t(player.GetBoosterDuration(booster)) * player.GetBoosterStacks(booster));
    }
    // Other ids below the slots have no known wait, so an end more than the clock error ahead is
    // false.
    if (id < Player::PowerUpSlotCooldownIdBegin) return {};
    seconds longest{};  // the slot may be empty by now, or hold another power-up
    for (const schema::EntityTemplate* et : player.GetEntityTemplatesByTag(schema::PowerUp))
        longest = std::max(longest, seconds(std::int64_t(et->components().power_up().cooldown())));
    return longest;
}

void CheckTimers(Player& player, const Calendar& calendar) {
    schema::Player& record = player.Record();
    for (auto& [name, date] : *record.mutable_timestamps())
        if (calendar.IsFalse(date)) date.Clear();
    // Client timers are plain Unix seconds, where 0 lies as far back as an unset timestamp.
    for (auto& [name, date] : *record.mutable_client_timers())
        if (calendar.IsFalse(DateTime::FromUnixSeconds(date))) date = 0;
    for (auto& [id, end] : *record.mutable_cooldowns()) {
        const seconds longest = LongestCooldown(player, id);
        // A booster is the player's gain, so it is cut and not taken away. Any other cooldown is a
        // wait, and clearing it ends it at once.
        if (schema::Booster_IsValid(id)) calendar.Shorten(end, longest);
        else if (calendar.IsFalse(end, longest)) end.Clear();
    }

    // A day begins first where clocks are 14 hours ahead.
    if (calendar.IsFalse(DateTime::FromUnixSeconds(std::int64_t{record.dau_date()} * 86400), 14h))
        record.clear_dau_date();
    if (calendar.IsFalse(DateTime::FromUnixSeconds(record.last_bot_match_time())))
        record.clear_last_bot_match_time();

    auto& units = *record.mutable_regenerating_resource_state();
    // Goes through the keys and not the map itself, because entries are erased on the way.
    for (const std::int32_t etid : SortedKeys(units))
        if (calendar.IsFalse(units.at(etid),
                             seconds(ComponentsOf(player, etid).resource().regenerate_resource_seconds())))
            units.erase(etid);  // a new timer begins
}

void CheckRewards(Player& player, const Calendar& calendar) {
    schema::Player& record = player.Record();
    for (auto& [etid, ladder] : *record.mutable_ad_ladders())
        if (calendar.IsFalse(ladder.begin_claim_time())) ladder.clear_begin_claim_time();
    for (auto& [etid, bonus] : *record.mutable_daily_bonus()) {
        if (calendar.IsFalse(bonus.last_claim_date())) bonus.clear_last_claim_date();
        if (calendar.IsFalse(bonus.rv_ladder().first_rv_ladder_claimed_at()))
            bonus.mutable_rv_ladder()->clear_first_rv_ladder_claimed_at();
    }
    for (auto& [etid, state] : *record.mutable_achievement_group_states()) {
        const auto& group = ComponentsOf(player, etid).achievement_group();
        // The refresh may lie a whole round ahead, play time and pause together. Widening the
        // first number keeps the sum from overflowing.
        const seconds period(std::int64_t{group.group_duration()} + group.group_cooldown());
        if (calendar.IsFalseEnd(state.refresh_timestamp(), period)) state.clear_refresh_timestamp();
    }
    const auto& boosters = ComponentsOf(player, KnownETs::FeatureLeaguesBooster).league_booster().tiers();
    // A tier that the content no longer has gives no duration to measure by, so its end stays. The
    // check for the field comes before mutable_league_booster, which would otherwise create one.
    if (const std::int32_t tier = record.league_booster().active_tier_index();
        tier < boosters.size() && record.has_league_booster())
        calendar.Shorten(*record.mutable_league_booster()->mutable_expiration(),
                         seconds(boosters[tier].duration_seconds()));
}

void CheckOffers(Player& player, const Calendar& calendar) {
    schema::Player& record = player.Record();
    for (auto& [etid, offer] : *record.mutable_lto_state()) {
        const seconds duration(ComponentsOf(player, etid).lto().duration_seconds());
        // An offer can't end later than its full duration from now; its last completion, in
        // contrast, must already be past.
        if (calendar.IsFalse(offer.expires_on(), duration)) offer.clear_expires_on();
        if (calendar.IsFalse(offer.last_completed_on())) offer.clear_last_completed_on();
    }
    if (const auto& bank = record.piggy_bank_state();
        bank.has_next_purchase_reminder_at() &&
        calendar.IsFalse(
            bank.next_purchase_reminder_at(),
            seconds(ComponentsOf(player, bank.etid()).piggy_bank().purchase_reminder_cooldown())))
        record.mutable_piggy_bank_state()->clear_next_purchase_reminder_at();

    // The end may be one duration and one cooldown ahead. Beyond that the whole state goes, not
    // just its date.
    const auto& steps = ComponentsOf(player, KnownETs::FeatureProgressiveIAP).progressive_iap();
    if (calendar.IsFalse(record.progressive_iap_state().ends_at(),
                         seconds(std::int64_t{steps.duration()} + steps.cooldown())))
        record.clear_progressive_iap_state();
}

// These are moments when something was last shown, or dates handled alike, so no wait is added. No
// limit comes from the content, and the record alone is enough.
void CheckAdverts(schema::Player& record, const Calendar& calendar) {
    if (calendar.IsFalse(record.ads_last_forced_timestamp())) record.clear_ads_last_forced_timestamp();
    if (calendar.IsFalse(record.highcpm_ads_last_forced_timestamp()))
        record.clear_highcpm_ads_last_forced_timestamp();
    for (auto& [etid, state] : *record.mutable_forced_presentations())
        if (calendar.IsFalse(state.last_forced_interstitial())) state.clear_last_forced_interstitial();
    for (auto& [promo, date] : *record.mutable_xpromo_cooldown())
        if (calendar.IsFalse(DateTime::FromUnixSeconds(date))) date = 0;
}

}

void Player::ForgetFutureDates(DateTime now) {
    // The later of the two dates counts, so the delay is measured from the last sign of use that
    // the save holds.
    const Calendar calendar(
        now, std::max(ToDateTime(record_->last_seen_date()), ToDateTime(record_->last_save_date())));
    // If it is now that the clock is wrong and runs behind, the player has been seen since the install.
    const DateTime lastSeen = std::max(now, ToDateTime(record_->last_seen_date()));
    // This Calendar takes the last time seen as its present, so an install date before that stands
    // even if the clock now runs behind. A false one moves to that time.
    if (Calendar(lastSeen).IsFalse(record_->install_date()))
        *record_->mutable_install_date() = ToTimestamp(lastSeen);
    // Set to now and not cleared, since a cleared date would read as a reward given long ago.
    if (calendar.IsFalse(record_->subscriber_rewards().last_reward_date()))
        *record_->mutable_subscriber_rewards()->mutable_last_reward_date() = ToTimestamp(now);
    CheckTimers(*this, calendar);
    CheckRewards(*this, calendar);
    CheckOffers(*this, calendar);
    CheckAdverts(*record_, calendar);
}

}
