/*
 * Opens a chest for a player: its loot table is looked up and processed, the result is granted,
 * and a chest event tells what came out. A missing chest, a missing loot table or loot that can't
 * be processed ends it early with an empty result, before anything is granted or raised.
 */
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "player/rules/loot_table_manager.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

LootTableManager Player::Loot() { return LootTableManager(*this); }

GrantResult Player::OpenChest(std::int32_t chestEtid, DateTime time, const GrantContext& context) {
    const schema::EntityTemplate* chest = GetEntityTemplateById(chestEtid);
    if (!chest) {
        log.Error("OpenChest: There is no chest with the given etid ", chestEtid);
        return {};
    }
    const std::int32_t lootTable = chest->components().chest().loot_table_etid();
    if (!GetEntityTemplateById(lootTable)) {
        log.Error("OpenChest: The chests loot table etid does not exist ", lootTable);
        return {};
    }
    const auto loot = Loot().Process(lootTable);
    if (!loot) return {};
    GrantResult granted = loot->Execute(*this, time, context);
    // Both checks follow the grants, so they see the player with the loot already in hand.
    CheckForUnlockedTowers();
    CheckForUnlockedPowerUps();

    schema::ChestOpenedModelEvent event;
    event.set_chest_etid(chestEtid);
    *event.mutable_resource_grants() = granted.FlattenedResourceGrants();
    *event.mutable_other_grants() = granted.OtherGrants();
    // The event carries the reason as text, the name of the GrantContextType, and not its number.
    event.set_context(context.GetStatString());
    ChestOpenedModelEvent::Raise(*this, event);
    return granted;
}

}
