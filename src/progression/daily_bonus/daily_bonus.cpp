/*
 * Answers whether the local player's daily bonuses can be entered and hold something, and sends
 * the command that renews a due one. The checks read the player's state at the current game time
 * and change nothing; only UpdateIfRequired enqueues a command. IsReady doesn't look at the
 * requirements, so IsAnyReady asks IsOpen first.
 */
#include "progression/daily_bonus/daily_bonus.h"

#include "commands/progression/reward_commands.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/features/daily_bonus_manager.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game::DailyBonus {

bool IsOpen(std::int32_t etid) {
    const Player& player = *GameState::Player;
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    return components.has_daily_bonus() &&
           RequirementManager::CheckVisibleAndUnlocked(GetRequirements(components.daily_bonus()), player,
                                                       GameTime::Now());
}

// A ladder whose reset is due isn't ready by that alone; a due update counts only for cards, where
// it brings new ones to pick.
bool IsReady(std::int32_t etid) {
    const Player& player = *GameState::Player;
    return DailyBonusManager::HasClaimableFreeReward(player, etid, GameTime::Now()) ||
           (ComponentsOf(player, etid).daily_bonus().has_random_cards() &&
            DailyBonusManager::DailyBonusUpdateRequired(player, etid, GameTime::Now()));
}

bool IsAnyReady() {
    for (const schema::EntityTemplate* et :
         GameState::Player->GetEntityTemplatesByTag(schema::DailyBonusSystem))
        if (IsOpen(et->entity_template_id()) && IsReady(et->entity_template_id())) return true;
    return false;
}

// The command is enqueued and not awaited, so a caller can't count on the new state when this
// returns.
void UpdateIfRequired(std::int32_t etid) {
    if (IsOpen(etid) &&
        DailyBonusManager::DailyBonusUpdateRequired(*GameState::Player, etid, GameTime::Now()))
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(UpdateDailyBonusStateCommand::Create(etid)));
}

void UpdateAllIfRequired() {
    for (const schema::EntityTemplate* et :
         GameState::Player->GetEntityTemplatesByTag(schema::DailyBonusSystem))
        UpdateIfRequired(et->entity_template_id());
}

}
