#pragma once

#include <nlohmann/json_fwd.hpp>

namespace Zedoza {

// Members keep their order, and 7 (an integer) differs from 7.0 (a float): both carry meaning in the game's
// texts. Include <nlohmann/json.hpp> where values are made or read.
using Json = nlohmann::ordered_json;

}
