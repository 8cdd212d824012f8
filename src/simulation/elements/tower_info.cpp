/*
 * Looks the tower up by towerId in its owner's record on each call, so nothing read here outlives
 * the record. Component goes on from the state to the entity template and is null if either is
 * gone or has no tower part.
 */
#include "simulation/elements/tower_info.h"

#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/board_state.pb.h"

namespace Zedoza::Game {

const schema::TowerState* TowerInfo::State() const { return player->GetTowerStateById(towerId); }

std::int32_t TowerInfo::TowerEtid() const {
    const schema::TowerState* state = State();
    return state ? state->tower_etid() : 0;
}

const schema::TowerComponent* TowerInfo::Component() const {
    const schema::TowerState* state = State();
    const schema::EntityTemplate* et = state ? player->GetEntityTemplateById(state->tower_etid()) : nullptr;
    return et && et->components().has_tower() ? &et->components().tower() : nullptr;
}

std::int32_t TowerInfo::UpgradeLevel() const { return player->GetUpgradeLevel(TowerEtid()); }

}
