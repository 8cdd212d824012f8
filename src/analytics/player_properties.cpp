/*
 * Gathers what analytics is told about the player as a flat list of property and value pairs.
 * GetPlayerProperties joins the lists of small builders, one for each topic: account, device,
 * progress, spending, adverts and test group. A builder leaves out what it can't know yet, so the
 * list grows as services and the player appear. The resource helpers choose between text and
 * integer by the resource's template, and two more functions set single properties directly on an
 * AnalyticsManager.
 */
#include "analytics/player_properties.h"

#include "analytics/analytics_manager.h"
#include "common/texts/number_text.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "content/templates/known_ets.h"
#include "platform/consent/consent_platform.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "player/saved_names.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Game {

using enum StatsUserProp;

// What a player is worth by having signed up for the offer wall.
constexpr float OfferWallDollars = 3;

// Prefers the game's clock, but not before it has been synchronized; until then the device's clock
// stands in, so that the day counts still have a basis.
static DateTime GetCurrentTimeRobust() {
    const auto& time = ServiceLocator::Time;
    return time && time->HasBeenSynchronized() ? time->GameTime() : DeviceClock::Current().UtcNow();
}

// A span that runs backwards gives a negative count: a date three days past, less now, is -3.
static std::int32_t WholeDays(TimeSpan span) { return Saturate(span / std::chrono::days(1)); }

// An id without a template counts as not big, so its amount goes as an integer.
static bool IsBig(const Player& player, std::int32_t etid) {
    const schema::EntityTemplate* resource = player.GetEntityTemplateById(etid);
    return resource && resource->components().resource().is_big();
}

// The type of the value depends on the resource and not on the size of the amount: a big resource
// goes as text even when it holds 5.
StatsValue ToStatsValue(const Player& player, std::int32_t etid, const BigDouble& amount) {
    if (IsBig(player, etid)) return amount.ToString();
    return Saturate(amount);
}

StatsValue GetPlayerResourceStatsValue(const Player& player, std::int32_t etid) {
    if (IsBig(player, etid)) return player.GetBigResourceValue(etid).ToString();
    return player.GetResourceValue(etid, GetCurrentTimeRobust(), true);
}

// Integers are formatted by GroupedText; a big resource's balance is text already and keeps its
// form.
static std::string GetPlayerResourceStatsValueString(const Player& player, std::int32_t etid) {
    const StatsValue balance = GetPlayerResourceStatsValue(player, etid);
    const auto* number = std::get_if<std::int32_t>(&balance);
    return number ? GroupedText(*number) : ToText(balance);
}

void SetInventoryPlayerProp(AnalyticsManager& analytics, StatsUserProp prop, std::int32_t etid) {
    if (GameState::Player)
        analytics.SetPlayerProperty(prop, GetPlayerResourceStatsValueString(*GameState::Player, etid));
}

void UpdatePlayerPropertyIfInitialized(AnalyticsManager& analytics, StatsUserProp prop,
                                       const StatsValue& value, const StatsValue& defaultValue) {
    // Values of different types are unequal too, so a default must have the type of the value: the
    // text "0" differs from the integer 0 and would be told. A value that returns to its default
    // isn't told.
    if (value != defaultValue) analytics.SetPlayerProperty(prop, value);
}

static void Add(PlayerProperties& to, const PlayerProperties& more) {
    to.insert(to.end(), more.begin(), more.end());
}

static PlayerProperties OfDevice() {
    const Device& device = Device::Current();
    PlayerProperties all = {{engine_device_model, device.model},
                            {system_memory_size, device.systemMemorySize},
                            {graphics_memory_size, device.graphicsMemorySize},
                            {processor_frequency, device.processorFrequency}};
    if (const auto& environment = Environment::Current) {
        all.emplace_back(xq_version, environment->XqVersion);
    }
    // None clears the one that was told before the player took the consent back.
    const std::string id = ConsentPlatform::AdvertisingId();
    // An identifier that is empty or holds nothing but spaces and tabs counts as none.
    all.emplace_back(android_ad_id, id.find_first_not_of(" \t") == id.npos ? StatsValue() : StatsValue(id));
    if (ServiceLocator::Preferences) all.emplace_back(locale, ServiceLocator::Preferences->Locale());
    return all;
}

static PlayerProperties OfProgress(const Player& player, DateTime now) {
    return {{coins_balance, GetPlayerResourceStatsValueString(player, KnownETs::Coins)},
            {days_since_install, WholeDays(now - ToDateTime(player.Record().install_date()))},
            {wave_number, GroupedText(player.CurWaveNumber())},
            {prestige_count, GroupedText(player.Record().prestige_count())},
            {stage_index, GroupedText(player.CurStageIndex())}};
}

static PlayerProperties OfSpending(const Player& player) {
    // The flag reads as -1 until it is set, and any status from 1 up adds the bonus. It goes into
    // ltv alone: a lifetime value of 12.50 dollars is told as 15.50, while the three spending
    // figures stay as they are.
    const float offerWall = player.GetFlag(SavedFlags::OfferWallStatus, -1) >= 1 ? OfferWallDollars : 0;
    return {{iap_spent, GetTotalLifetimeIapSpendDollars(player)},
            {subs_spent, GetTotalLifetimeSubscriptionSpendDollars(player)},
            {ads_spent, GetTotalLifetimeAdsRevDollars(player)},
            {ltv, GetTotalLifetimeValueDollars(player) + offerWall},
            {iap_count, GetIAPPurchaseCount(player)}};
}

// Empty while the player sees adverts.
static std::string WhyAdFree(const Player& player, DateTime now) {
    // The first reason that holds wins: the build's switch, then whatever disables adverts for
    // this player, then time without adverts that is still running. A date equal to now has
    // already ended.
    if (!GameConstants::AreAdsEnabled) return "game_disabled";
    if (AreAdsDisabled(player)) return AreAdsDisabledReason(player);
    return ToDateTime(player.Record().ad_free_date()) > now ? "ad_free_time" : "";
}

static PlayerProperties OfAdverts(const Player& player, DateTime now) {
    const schema::Player& record = player.Record();
    // Both ad_free and ad_free_type come from this one answer, so they can't contradict each
    // other.
    const std::string reason = WhyAdFree(player, now);
    // The days left follow the date alone, whatever the reason: 0 without a date, and negative
    // once it lies some days back, even though ad_free may be false by then.
    PlayerProperties all = {
        {ad_free, !reason.empty()},
        {ad_free_type, reason.empty() ? "ads_enabled" : reason},
        {ad_free_days_left,
         record.has_ad_free_date() ? WholeDays(ToDateTime(record.ad_free_date()) - now) : 0},
        {TRVS, player.GetFlag(SavedFlags::VideosWatched)},
        {high_itt_loaded, record.high_cpm_itt_load_count()},
        {high_rv_loaded, record.high_cpm_rv_load_count()}};
    // Without a history the property is left out, which is not the same as telling 0.
    if (record.has_player_history())
        all.emplace_back(TIS, record.player_history().forced_interstitials_seen());
    return all;
}

static PlayerProperties OfTestGroup(const Player& player) {
    const auto& group = ServiceLocator::UniversalGameConfiguration;
    // The configuration may be absent or not meant for this player's experiments; then no setting
    // of the group is told.
    if (!group || !player.Experiments() || !group->IsEnabledForPlayer(*player.Experiments())) return {};
    PlayerProperties all;
    // The first pair is spelled out because the list takes its element type from it; the braced
    // ones have none of their own. A setting without a value is skipped, but one that is set to 0
    // is told.
    for (const auto& [prop, value] : {std::pair(ugc_itt_freq, group->ITTFrequencySeconds()),
                                      {ugc_itt_unlock, group->ITTUnlockSeconds()},
                                      {ugc_rv_unlock, group->RVUnlockSeconds()},
                                      {ugc_banner_unlock, group->BannerUnlockSeconds()},
                                      {ugc_hard_currency_sv, group->HardCurrencyStartingValue()},
                                      {ugc_powerup_cost_1, group->PowerupCost1()},
                                      {ugc_powerup_cost_2, group->PowerupCost2()},
                                      {ugc_powerup_cost_3, group->PowerupCost3()},
                                      {ugc_powerup_cost_4, group->PowerupCost4()}})
        if (value) all.emplace_back(prop, *value);
    return all;
}

static PlayerProperties OfAccount() {
    PlayerProperties all;
    // No login property is added until there is an active account.
    if (const auto& accounts = ServiceLocator::UserAccountManager; accounts && accounts->ActiveAccount())
        all.emplace_back(login, std::string(accounts->ActiveAccount()->GetAccountCredentialsTypeForStats()));
    return all;
}

PlayerProperties GetPlayerProperties() {
    PlayerProperties all = {{is_release_build, GameConstants::IsReleaseBuild}};
    Add(all, OfAccount());
    // Even the device's properties wait for the player; before that the list holds the build kind
    // and perhaps the login.
    if (const auto& player = GameState::Player) {
        // Read once and shared, so that the days since install and the advert dates are measured
        // from the same moment.
        const DateTime now = GetCurrentTimeRobust();
        for (const auto& more : {OfDevice(), OfProgress(*player, now), OfSpending(*player),
                                 OfAdverts(*player, now), OfTestGroup(*player)})
            Add(all, more);
    }
    return all;
}

}
