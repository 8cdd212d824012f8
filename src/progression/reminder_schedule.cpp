/*
 * Rebuilds the device's whole set of local reminders in one pass from the player's current state.
 * DoFullSchedule first makes sure that the services, the texts and the player are there, then
 * clears what was scheduled and lets the helpers here and several managers add theirs. Some call
 * the notification manager directly, the others get a callback bound to it. Because of the clear,
 * a reminder that its source doesn't add again in this pass is gone.
 */
#include "progression/reminder_schedule.h"

#include "ads/rewards/ad_ladder_manager.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/idle_number_format.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "player/rules/chest_cooldown_utils.h"
#include "player/saved_names.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/daily_bonus/daily_bonus_reminders.h"
#include "progression/regenerating_resource_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "runtime/texts/localization.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

std::string Body(std::string_view key, const Substitutions& substitutions = {}) {
    return Loc::alize(schema::Notifications, key, substitutions);
}

void ScheduleSubscriberRewards(const Player& player, LocalNotifManager& notifs) {
    const schema::SubscriberRewardState& state = player.Record().subscriber_rewards();
    // The last reward's date is required because the reminders below count from it.
    if (!(player.IsSubscriptionActive() || player.Record().gratis_account()) || !state.has_last_reward_date())
        return;
    // The days count from the last reward and not from now: one given on the 10th at 09:00 yields
    // reminders on the 11th, 12th, 13th and 14th at 09:00.
    for (int days = 1; days <= 4; ++days)
        notifs.ScheduleLocalNotification(ToDateTime(state.last_reward_date()) + std::chrono::days(days),
                                         Body("subscriber_rewards"), "");
}

void ScheduleOfflineCoinsNotifications(const Player& player, LocalNotifManager& notifs) {
    if (!Feature::IsUnlocked(KnownETs::OfflineCoinFeature)) return;
    // The cap serves twice: as the time for which coins are computed, and as the delay until the
    // reminder, when that amount has been reached.
    const auto hours = static_cast<std::int32_t>(player.GeneralConfig().offline_coin_max_duration());
    // Both stay 0 unless a coin booster is running.
    float multiplier = 0;
    float boostedHours = 0;
    if (player.IsBoosterActive(schema::BoosterCoins)) {
        multiplier = player.GeneralConfig().coin_boost_multiplier();
        boostedHours =
            static_cast<float>(ToSeconds(player.GetBoosterRemainingDuration(schema::BoosterCoins)) / 3600);
    }
    const BigDouble coins =
        Progression::CalcOfflineCoins(player, hours, player.CurWaveNumber(), multiplier, boostedHours);
    notifs.ScheduleLocalNotificationHours(
        hours, Body("max_offline_coins", {{"coins", IdleNumberFormat::Format(coins)}}));
}

void ScheduleChestUnlockNotifications(const Player& player, LocalNotifManager& notifs) {
    using namespace ChestCooldownUtils;
    // A player who refuses adverts gets a zero time here, which the loop below skips, so the video
    // chest is never announced to them.
    const TimeSpan toChestForVideo =
        player.CheckFlag(SavedFlags::RefusesAdverts) ? TimeSpan() : GetAdChestCooldownTime(player);
    // Zero or less means that the chest is ready already and needs no reminder. With 90 minutes
    // left, the reminder is set 5400 seconds ahead.
    for (const auto& [timeLeft, key] : {std::pair{toChestForVideo, "free_chest_ready"},
                                        {GetFreeNormalChestTimeLeft(player), "normal_chest_ready"},
                                        {GetFreeSilverChestTimeLeft(player), "silver_chest_ready"},
                                        {GetFreeGoldChestTimeLeft(player), "gold_chest_ready"}})
        if (timeLeft > TimeSpan())
            notifs.ScheduleLocalNotificationSeconds(Saturate(timeLeft / std::chrono::seconds(1)), Body(key),
                                                    "");
}

}

void DoFullSchedule() {
    const auto notifs = ServiceLocator::LocalNotifs;
    const auto texts = ServiceLocator::LocalizationManager;
    if (!notifs || !texts || !texts->IsFullyLoaded() || !GameState::Player) return;
    const Player& player = *GameState::Player;
    // The callback holds a bare pointer and doesn't keep the manager alive, so receivers must not
    // store it beyond this call.
    const ScheduleReminder schedule =
        std::bind_front(&LocalNotifManager::ScheduleLocalNotification, &*notifs);

    // Has to precede every scheduling call below, or it would wipe reminders of this same pass.
    notifs->ClearAllScheduledLocalNotifs();
    ScheduleSubscriberRewards(player, *notifs);
    // Each pass moves this one to 24 hours ahead, so it comes only after a day without another
    // pass.
    notifs->ScheduleLocalNotificationHours(24, Body("retention_24h"));
    ServiceLocator::AdLadders->ScheduleLocalNotifs(player, schedule);
    ServiceLocator::RegeneratingResourceManager->ScheduleLocalNotifications(schedule);
    ScheduleOfflineCoinsNotifications(player, *notifs);
    ScheduleChestUnlockNotifications(player, *notifs);
    ServiceLocator::Achievements->ScheduleLocalNotifications(schedule);
    ServiceLocator::SeasonalAchievements->ScheduleLocalNotifs(schedule);
    ScheduleDailyBonusNotifications(player, GameTime::Now(), schedule);
    // Comes last so that the ids of all the reminders scheduled above are included.
    if (Environment::Current->IsAndroidNougatOrBelow()) notifs->SavePendingLocalNotifIds();
}

}
