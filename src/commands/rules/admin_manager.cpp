/*
 * Carries out administration commands on a player: counters, resource grants and a set of named
 * developer actions. Execute packs the player, the two integer arguments and the command's time
 * into a Request and chooses by action type. A developer action is looked up by name in a table of
 * functions that all take that Request. Problems are logged and not returned, so the result is OK
 * whatever happens.
 */
#include "commands/rules/admin_manager.h"

#include <algorithm>
#include <chrono>

#include "content/templates/known_ets.h"
#include "player/features/progressive_ltv_bar.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "player/rules/grant_manager.h"
#include "runtime/logging/logger.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdminManager");

namespace {

// What an action works with. The arguments mean what the action makes of them.
struct Request {
    // Held by reference, so a Request must not outlive the Execute call that builds it.
    Player& player;
    std::int32_t first, second;
    DateTime time;
};

// Marks what it gives with the Admin context. A negative amount takes away, which SetResource
// relies on.
void Grant(const Request& r, std::int32_t etid, const BigDouble& amount) {
    r.player.GrantResource(etid, amount, r.time, GrantContextType::Admin);
}

// Reaches the wanted amount by granting the difference: with 120 held and 100 wanted it grants
// -20. An id without a resource component is passed over silently.
void SetResource(const Request& r, std::int32_t etid, std::int32_t amount) {
    const schema::ResourceComponent* resource = r.player.TryGetResourceComponent(etid);
    if (!resource) return;
    // Big resources have their own reader, and the difference is worked out in BigDouble for both
    // kinds.
    const BigDouble held = resource->is_big() ? r.player.GetBigResourceValue(etid)
                                              : BigDouble(r.player.GetResourceValue(etid, r.time, true));
    Grant(r, etid, amount - held);
}

// The unlock checks follow the grant so that they see the new amount. The GrantResource action
// type in Execute makes the same grant without asking for them.
void GrantAndUnlock(const Request& r) {
    Grant(r, r.first, r.second);
    r.player.CheckForUnlockedTowers();
    r.player.CheckForUnlockedPowerUps();
}

void UnlockAllTowers(const Request& r) {
    for (const schema::EntityTemplate* tower : r.player.GetAllTowers())
        r.player.UnlockItem(tower->entity_template_id());
}

// Raises the towers that already have a state by two levels. Towers without one are left as they
// are.
void IncreaseMergeLevels(const Request& r) {
    for (schema::TowerState& tower : *r.player.Record().mutable_tower_states())
        tower.set_merge_level(tower.merge_level() + 2);
}

// Each argument holds a class and a rarity, as AdminCommand packs them.
void ForcePlacedTowers(const Request& r) {
    // The remainder gives the class and the quotient the rarity. If there were 5 classes, 13 would
    // mean class 3 and rarity 2, as 13 = 2 * 5 + 3.
    const auto classOf = [](std::int32_t tower) {
        return static_cast<schema::TowerClass>(tower % schema::TowerClassCount);
    };
    const auto rarityOf = [](std::int32_t tower) { return tower / schema::TowerClassCount; };
    r.player.SetTowerPresets(classOf(r.first), rarityOf(r.first), classOf(r.second), rarityOf(r.second));
}

// Keeps the last completed wave one behind the current one: an argument of 12 makes 12 current and
// 11 completed. The extra wave and the wins on the shorter road are reset too, or they would still
// describe the progress from before the jump.
void SetWave(const Request& r) {
    r.player.Record().set_cur_wave_index(r.first);
    r.player.Record().set_last_completed_wave_index(r.first - 1);
    r.player.Record().set_last_completed_extra_wave_index(-1);
    r.player.Record().clear_waves_won_on_shorter_road();
}

void TestInlineResource(const Request& r) {
    const schema::EntityTemplate* list =
        r.player.GetEntityTemplateByNameThisIsExpensive("e_test_inline_loot_grant");
    if (!list) return log.Error("There is no e_test_inline_loot_grant");
    // Goes through the same grant processing as other lists, then logs what came out of it, so
    // that the resolved rewards can be read in the log.
    const GrantResult result =
        GrantManager::ProcessGrantList(list->entity_template_id(), r.player, r.time, GrantContextType::Admin);
    for (const schema::Grant& grant : result.allGrants) log.Info("Granted ", grant.ShortDebugString());
}

// The handler is a plain function pointer, so a lambda in the table below must not capture
// anything and gets all it needs from the Request. A new action needs only a new row. Names should
// be unique, because the search stops at the first match.
struct DevAction {
    std::string_view name;
    void (*run)(const Request& r);
};

// clang-format off
constexpr DevAction DevActions[] = {
    {"GrantResource",      GrantAndUnlock},
    {"SetResource",        [](const Request& r) { SetResource(r, r.first, r.second); }},
    {"ZeroResource",       [](const Request& r) { SetResource(r, r.first, 0); }},
    {"DoubleCoins",        [](const Request& r) { Grant(r, KnownETs::Coins, r.player.GetBigResourceValue(KnownETs::Coins)); }},
    {"UnlockAllTowers",    UnlockAllTowers},
    {"IncMergeLevels",     IncreaseMergeLevels},
    {"ClearTowers",        [](const Request& r) { r.player.ClearTowers(); }},
    {"ForcePlacedTowers",  ForcePlacedTowers},
    {"SetWave",            SetWave},
    {"ProgressWaves",      [](const Request& r) { r.player.ProgressWaves(r.first); }},
    {"ClearCooldowns",     [](const Request& r) { r.player.Record().clear_cooldowns(); }},
    {"UnlockFreeChests",   [](const Request& r) { ChestCooldownUtils::SetFreeChestTimeLeft(r.player, std::chrono::seconds(10)); }},
    {"OpenChest",          [](const Request& r) { r.player.OpenChest(r.first, r.time, GrantContextType::Admin); }},
    {"ResetDailyBonus",    [](const Request& r) { r.player.Record().clear_daily_bonus(); }},
    {"TestInlineResource", TestInlineResource},
    {"IncrementRewardedProgressiveLtvBar", [](const Request& r) { DEBUG_IncrementProgressiveLtvBarNearlyFull(r.player, r.time); }},
};
// clang-format on

void RunDevAction(const std::string& name, const Request& request) {
    // The match is exact, including upper and lower case. An unknown name is logged and changes
    // nothing.
    const auto action = std::ranges::find(DevActions, name, &DevAction::name);
    if (action == std::end(DevActions)) log.Error("Unknown developer action ", name);
    else action->run(request);
}

}

// The integer arguments change meaning with the action. A plain grant reads a resource id and an
// amount, while the counters read only the first, as the value.
PlayerCommandResult AdminManager::Execute(const schema::AdminCommand& command,
                                          const CommandContext& context) {
    const Request request{context.player, command.int_argument(), command.int_argument2(),
                          context.commandTime};
    // Names the counter for the two counter actions and the table row for a developer action. A
    // plain grant ignores it.
    const std::string& name = command.string_argument();
    switch (command.action_type()) {
        case schema::TestCounter: context.player.IncrementCounter(name, request.first); break;
        case schema::SetCounter: context.player.SetCounter(name, request.first); break;
        case schema::GrantResource: Grant(request, request.first, request.second); break;
        case schema::DevAction: RunDevAction(name, request); break;
        default: log.Error("Unknown administration action ", static_cast<int>(command.action_type()));
    }
    return OK();
}

}
