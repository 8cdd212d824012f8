/*
 * Works out when ad chests and the main shop's free chests come due. Nothing counts down here:
 * each wait is computed on request from saved timestamps plus a fixed span or the span in a shop
 * item's price. Ad chests share two timestamps and a counter, which OnConsumeAdChest moves on.
 * Free chests are found by searching the shop for an item with a timer in its price, and that
 * timer also names the timestamp to read.
 */
#include "player/rules/chest_cooldown_utils.h"

#include <algorithm>
#include <array>
#include <chrono>

#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game::ChestCooldownUtils {

static const Logger log("Zedoza.Game.ChestCooldownUtils");

namespace {

using namespace std::chrono_literals;

// A day begins with its first ad chest; the others of the day follow sooner.
constexpr TimeSpan AdChestDay = 24h;
constexpr TimeSpan AdChestPause = 30min;
constexpr std::int32_t AdChestsPerDay = 5;

constexpr std::array FreeChests{schema::ChestTypeNormal, schema::ChestTypeSilver, schema::ChestTypeGold};

// Zero or less once 24 hours have passed since the day's start. The day is no calendar day: it
// runs from the saved moment.
TimeSpan TimeToNextDay(const Player& player, DateTime now) {
    return player.GetTimestamp(SavedTimes::AdChestDay) + AdChestDay - now;
}

// The result points into the item's own cost list, so it lives no longer than the item.
const schema::Requirement* FindTimer(const schema::ShopItem& item) {
    const auto& cost = item.requirements().cost();
    const auto timer =
        std::ranges::find(cost, schema::TimestampRequirement, &schema::Requirement::requirement_type);
    return timer == cost.end() ? nullptr : &*timer;
}

// Only the first entry of the contents decides; a chest further back in a bundle is not noticed.
bool HoldsChest(const Player& player, const schema::ShopItem& item, schema::ChestType type) {
    if (item.contents().empty() || item.contents(0).grant_type() != schema::ChestGrant) return false;
    const schema::EntityTemplate* chest = player.GetEntityTemplateById(item.contents(0).grant_subject_id());
    return chest && chest->components().has_chest() && chest->components().chest().chest_type() == type;
}

// The main shop's first item of the kind; null for none.
const schema::ShopItem* FindItem(const Player& player, auto isSought) {
    const schema::EntityTemplate* shop = player.GetEntityTemplateById(KnownETs::MainShopEtid);
    if (!shop) return nullptr;
    const auto& shelves = shop->components().shop().shelves();
    for (const std::string& shelf : SortedKeys(shelves))
        for (const schema::ShopDataSource& source : shelves.at(shelf).data_sources()) {
            // A source whose template cannot be found is passed over, and the search goes on with
            // the next one.
            const auto* catalog = player.GetEntityTemplateById(source.static_().entity_template_id());
            if (!catalog) continue;
            for (const schema::ShopItem& item : catalog->components().shop_catalog().contents())
                if (isSought(item)) return &item;
        }
    return nullptr;
}

// The timer in the price of the main shop's first chest of the type that has one.
const schema::Requirement* FindFreeChestTimer(const Player& player, schema::ChestType type) {
    const schema::ShopItem* chest = FindItem(player, [&](const schema::ShopItem& item) {
        return FindTimer(item) && HoldsChest(player, item, type);
    });
    return chest ? FindTimer(*chest) : nullptr;
}

// Asks two things: that the timer in the price has run out and that the item is visible at
// present. An item without a timer in its price is not free, whatever else it costs.
bool IsFreeNow(const Player& player, const schema::ShopItem& item) {
    const schema::Requirement* timer = FindTimer(item);
    return timer && RequirementManager::CheckRequirement(*timer, player, GameTime::Now()) &&
           RequirementManager::CheckVisibility(GetRequirements(item), player, GameTime::Now());
}

// A timestamp of 10:00 and a check amount of 14400 seconds make the chest due at 14:00: at 13:00
// one hour is left, at 15:00 minus one.
TimeSpan GetFreeChestTimeLeft(const Player& player, schema::ChestType type) {
    const schema::Requirement* timer = FindFreeChestTimer(player, type);
    if (!timer) return {};
    return player.GetTimestamp(timer->check_subject()) + std::chrono::seconds(timer->check_amount()) -
           GameTime::Now();
}

}

// A new player starts with the waits running: the first ad chest comes after the pause of 30
// minutes, and the free chests after the full span of their timers.
void InitializePlayer(Player& player) {
    const DateTime now = GameTime::Now();
    player.SetTimestamp(SavedTimes::AdChestDay, now);
    player.SetTimestamp(SavedTimes::LastAdChest, now);
    player.SetCounter(SavedCounters::AdChests, 0);
    for (const schema::ChestType type : FreeChests)
        if (const auto* timer = FindFreeChestTimer(player, type))
            player.SetTimestamp(timer->check_subject(), now);
}

ChestState GetAdChestState(const Player& player) {
    return GetAdChestCooldownTime(player) > TimeSpan() ? ChestState::OnCooldown : ChestState::W2EAvailable;
}

// The start of a new day ends either wait. With a day begun at 08:00, five chests taken by 12:00
// mean 20 hours to go; with three taken, the last at 11:45, it is 15 minutes. If the day ends
// before the pause does, the day's end counts.
TimeSpan GetAdChestCooldownTime(const Player& player) {
    const DateTime now = GameTime::Now();
    const TimeSpan toNextDay = TimeToNextDay(player, now);
    if (player.GetCounterValue(SavedCounters::AdChests) >= AdChestsPerDay) return toNextDay;
    return std::min(toNextDay, player.GetTimestamp(SavedTimes::LastAdChest) + AdChestPause - now);
}

void OnConsumeAdChest(Player& player) {
    if (GetAdChestState(player) == ChestState::OnCooldown) {
        log.Error("Consumed an ad chest while we were on cooldown");
        return;
    }
    const DateTime now = GameTime::Now();
    // The day is renewed before the new chest is counted, so that this chest is the first of the
    // new day: a count of 5 goes to 0 and then to 1. The new day starts at this moment, not where
    // the old one ended.
    if (TimeToNextDay(player, now) <= TimeSpan()) {
        player.SetTimestamp(SavedTimes::AdChestDay, now);
        player.SetCounter(SavedCounters::AdChests, 0);
    }
    player.SetTimestamp(SavedTimes::LastAdChest, now);
    player.IncrementCounter(SavedCounters::AdChests, 1);
}

TimeSpan GetFreeNormalChestTimeLeft(const Player& player) {
    return GetFreeChestTimeLeft(player, schema::ChestTypeNormal);
}

TimeSpan GetFreeSilverChestTimeLeft(const Player& player) {
    return GetFreeChestTimeLeft(player, schema::ChestTypeSilver);
}

TimeSpan GetFreeGoldChestTimeLeft(const Player& player) {
    return GetFreeChestTimeLeft(player, schema::ChestTypeGold);
}

// Dates the timestamps back so that the usual sums give the wanted wait. At 12:00 with 10 minutes
// left, the day began at 12:10 yesterday and the last ad chest came at 11:40. Both ad chest waits
// then agree, so the counter can stay as it is.
void SetFreeChestTimeLeft(Player& player, TimeSpan timeLeft) {
    const DateTime due = GameTime::Now() + timeLeft;
    player.SetTimestamp(SavedTimes::AdChestDay, due - AdChestDay);
    player.SetTimestamp(SavedTimes::LastAdChest, due - AdChestPause);
    for (const schema::ChestType type : FreeChests)
        if (const auto* timer = FindFreeChestTimer(player, type))
            player.SetTimestamp(timer->check_subject(), due - std::chrono::seconds(timer->check_amount()));
}

// The shop search takes any item that is free now, not just the three chest types listed above.
bool AreAnyFreeOrAdChestsAvailable(const Player& player, bool hasVideo) {
    if (!player.IsFeatureUnlocked(KnownETs::TowerMenuFeature)) return false;
    return (hasVideo && GetAdChestState(player) != ChestState::OnCooldown) ||
           FindItem(player, [&](const schema::ShopItem& item) { return IsFreeNow(player, item); });
}

}
