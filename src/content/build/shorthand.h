#pragma once

#include <string>

#include "common/files/json.h"

namespace Zedoza::Game {

// Writes out what authors may say in fewer words, once names have become ids. A std::runtime_error tells what
// it can't read.
//
//   {"opensAtWave": 14}                                a requirement, wherever one may stand
//   {"enemies": ["e_grubling", [3, "e_drumtoad"]]}     a wave: grublings, with three drumtoads among them
//   {"enemies": [["e_grubling", "Splash"]]}            grublings who resist that damage
//   {"boss": "e_stump_king"}                           a boss wave; beside it, "enemies" are his company
//   {"pays": ["e_gold_chest", [15, "e_coins"]]}        beside either: a chest, and so many of a resource
//
// Whatever stands there as an object is written out already.
void WriteOutShorthand(Json& data, const std::string& fileName);

}
