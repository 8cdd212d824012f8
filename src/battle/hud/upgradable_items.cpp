/*
 * Lists tower classes, power-ups and utilities by id, and finds the first item that the player can
 * upgrade. The lists are built anew on each call, so they follow the current player.
 */
#include "battle/hud/upgradable_items.h"

#include "content/templates/components.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/tower.pb.h"

namespace Zedoza::Game {

static QList<int> GetEtids(schema::EntityTag tag) {
    QList<int> etids;
    for (const schema::EntityTemplate* et : GameState::Player->GetEntityTemplatesByTag(tag))
        etids << et->entity_template_id();
    return etids;
}

QList<int> GetTowerClasses() {
    return {schema::Normal, schema::Freeze,    schema::Poison,
            schema::Splash, schema::LongRange, schema::AntiAir};
}

QList<int> GetPowerUpEtids() { return GetEtids(schema::PowerUp); }

QList<int> GetUtilityEtids() { return GetEtids(schema::TowerUtilities); }

std::optional<int> FindFirstUpgradable() {
    const Player& player = *GameState::Player;
    QList<int> etids;
    for (const int towerClass : GetTowerClasses())
        for (const std::int32_t tower : player.GetTowersInClass(static_cast<schema::TowerClass>(towerClass)))
            etids << tower;
    // The order decides the answer: towers class by class, then power-ups, then utilities. A tower
    // must also be unlocked, while the others count as soon as CanUpgrade agrees.
    for (const int etid : etids + GetPowerUpEtids() + GetUtilityEtids())
        if (ComponentsOf(player, etid).has_upgrade_cost() && player.CanUpgrade(etid) &&
            (player.IsUnlocked(etid) || !ComponentsOf(player, etid).has_tower()))
            return etid;
    return {};
}

}
