/*
 * Plans the local notifications of the daily bonuses from the player's recorded states, so a bonus
 * without a state gets none. Each reminder goes out through the given callback, timed from the
 * claim policy's next claim date.
 */
#include "progression/daily_bonus/daily_bonus_reminders.h"

#include <chrono>

#include "content/templates/components.h"
#include "player/features/daily_bonus_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr int CardReminders = 30;

void ScheduleDailyBonusNotifications(const Player& player, DateTime time, const ScheduleReminder& schedule) {
    const auto& states = player.Record().daily_bonus();
    // Sorted, because a protobuf map has no fixed order of iteration.
    for (const std::int32_t etid : SortedKeys(states)) {
        const schema::DailyBonusSystemComponent& bonus = ComponentsOf(player, etid).daily_bonus();
        const schema::DailyBonusState& state = states.at(etid);
        const DailyBonusClaimPolicy policy = DailyBonusManager::GetClaimPolicy(player, etid);
        const DateTime next = policy.NextClaimDate(time);

        // A ladder whose free reward can be claimed already needs no reminder, as its date isn't
        // ahead of the given time.
        if (bonus.has_rv_ladder() && next > time) {
            schedule(next, Loc::alize(schema::Notifications, "daily_bonus_rv_ladder_ready"), "");
        } else if (bonus.has_random_cards() && state.has_random_cards() &&
                   !state.random_cards().first_card_claimed()) {
            // The first reminder falls on the next claim date itself and the last 29 steps later;
            // with a step of 86400 seconds, that is one a day.
            const std::chrono::seconds step(policy.SecondsBetweenClaims());
            for (int i = 0; i < CardReminders; ++i)
                schedule(next + i * step, Loc::alize(schema::Notifications, "daily_bonus_ready"), "");
        }
    }
}

}
