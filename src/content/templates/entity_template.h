#pragma once

#include <cstdint>
#include <string>

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game::EntityTemplate {

inline constexpr std::int32_t NULL_ETID = -1;  // stands for no template

// From the running game's content; null and an error line when it has no such template.
const schema::EntityTemplate* Get(std::int32_t etid);

std::string Name(std::int32_t etid);  // "unknown" without one

// Only other templates build on it.
bool Abstract(const schema::EntityTemplate& et);

}
