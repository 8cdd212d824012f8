#pragma once

#include <string>

namespace schema {
class EntityTemplate;
class TowerClassDisplay;
}

// The words that content spells out in English, in the player's language. Whatever has no key in the sheet
// General yet shows as it was authored.
namespace Zedoza::Game::TemplateTexts {

// Of a tower, power-up, utility or chest: "e_snapjaw", "e_snapjaw_desc".
std::string Name(const schema::EntityTemplate& et);
std::string Description(const schema::EntityTemplate& et);
// What a resource is called as a prize: "e_coins_reward".
std::string RewardName(const schema::EntityTemplate& resource);
// "tower_class_2".
std::string ClassName(int towerClass, const schema::TowerClassDisplay& display);

}
