/*
 * Does the bookkeeping for a new player day: analytics and the achievement managers are told, and
 * a queued LogDAUCommand carries the day's index. When IsNewDay() says no, the call returns at
 * once and changes nothing.
 */
#include "core/startup/new_day.h"

#include "analytics/analytics_manager.h"
#include "commands/session/session_commands.h"
#include "player/player.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"

namespace Zedoza::Game {

void BeginDayIfNew() {
    const Player& player = *GameState::Player;
    if (!LogDAUCommand::IsNewDay(player)) return;
    ServiceLocator::Analytics->LogInventory();
    auto* networks = ServiceLocator::Social->SocialNetworks();
    // SocialNetworks() may give null, and the && then reports the player as not connected.
    Stats::Count(StatsAction::dau, StatsProp::is_subscriber, player.IsSubscriptionActive(),
                 StatsProp::is_facebook_connected, networks && networks->Facebook().IsConnected(),
                 StatsProp::team_type, ServiceLocator::Analytics->GetTeamType());
    // The command is queued, not awaited, so the lines below don't wait for its result.
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(
        LogDAUCommand::Create(DateTimeExtensions::DayIndex(GameTime::NowToday()))));
    ServiceLocator::Analytics->LogDAU();
    ServiceLocator::SeasonalAchievements->CheckAndStartSeasonalAchievement();  // in a game that is left open
    ServiceLocator::Achievements->SetNewDay(true);
}

}
