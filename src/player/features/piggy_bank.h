#pragma once

#include <optional>

#include "schema/player/purchase_state.pb.h"

namespace schema {
class EntityTemplate;
class PiggyBankComponent;
}

namespace Zedoza::Game {

class Player;

// A bank keeps the template that it began with until it is bought, or until the content has it no more.
namespace PiggyBank {

// The first that the player qualifies for; null when there is none.
const schema::EntityTemplate* GetEntityTemplate(const Player& player);

// The saved bank, else an empty one that isn't kept; none for a player who qualifies for none.
std::optional<schema::PiggyBankState> GetState(const Player& player);

// Of that bank; null without one.
const schema::PiggyBankComponent* GetComponent(const Player& player);

}

}
