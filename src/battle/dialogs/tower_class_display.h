#pragma once

#include "player/player.h"
#include "runtime/game_state.h"
#include "schema/content/battle_config.pb.h"

namespace Zedoza::Game {

// The name and the colour of a class; both empty where the content has none.
inline const schema::TowerClassDisplay& GetTowerClassDisplay(schema::TowerClass towerClass) {
    const auto& displays = GameState::Player->GeneralConfig().tower_class_displays();
    const auto found = displays.find(std::to_string(towerClass));
    return found == displays.end() ? schema::TowerClassDisplay::default_instance() : found->second;
}

}
