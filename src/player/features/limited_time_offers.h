#pragma once

#include "common/date_time.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

class Player;

// Whether the limited-time offer may start, or start again. False for a template that is none.
[[nodiscard]] bool CanOffer(const schema::EntityTemplate& offer, const Player& player, DateTime time);

}
