/*
 * Builds the managers that need a loaded player and later sets them going for the day.
 * CreateMetaGameManagers() must run before StartMetaGame(), which uses managers that it has put in
 * ServiceLocator.
 */
#include "core/startup/meta_game_managers.h"

#include "commands/session/session_commands.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "progression/achievements/achievements_manager.h"
#include "progression/achievements/seasonal_achievements_manager.h"
#include "progression/daily_bonus/daily_bonus.h"
#include "progression/decoration/task_manager.h"
#include "progression/regenerating_resource_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "shop/offers/piggy_bank_manager.h"
#include "social/events/game_event_manager.h"
#include "social/events/team_event_manager.h"

namespace Zedoza::Game {

template <class Manager>
static void Create(ServiceSlot<Manager>& slot) {
    // The slot is filled before Init(), so code that Init() calls can already find the new manager
    // there.
    slot = std::make_shared<Manager>();
    slot->Init();
}

void CreateMetaGameManagers() {
    Create(ServiceLocator::Achievements);
    Create(ServiceLocator::PiggyBank);
    Create(ServiceLocator::RegeneratingResourceManager);
    Create(ServiceLocator::SeasonalAchievements);
    Create(ServiceLocator::TeamEventManager);
    Create(ServiceLocator::Task);
}

void StartMetaGame() {
    // Events is handed over before the check, so that the seasonal start can use it.
    ServiceLocator::SeasonalAchievements->Events = ServiceLocator::Events;
    ServiceLocator::SeasonalAchievements->CheckAndStartSeasonalAchievement();
    DailyBonus::UpdateAllIfRequired();
    ServiceLocator::Achievements->OnRemoteConfigUpdated();
    ServiceLocator::Achievements->SetNewDay(GameState::Player->CheckFlag(SavedFlags::UncountedVisit));
}

}
