#pragma once

#include <string>
#include <vector>

#include "sandbox/core/call.h"

// The hollow's own folk: bots and their teams, so that a lone player finds company.
namespace Zedoza::Sandbox::Samples {

// The game has a picture for each.
inline const std::vector<std::string> Avatars = {"Anon", "Owl",  "Fox",   "Badger", "Hedgehog",
                                                 "Toad", "Moth", "Mouse", "Deer"};
inline const std::vector<std::string> Emblems = {"Acorn", "Lantern", "Mushroom", "Oak",
                                                 "Moon",  "Fern",    "Antlers",  "Shield"};

std::vector<PlayerId> Bots();
bool IsBot(PlayerId player);

// What a bot has scored in a contest of which this share, from 0 to 1, has passed: at least 1, and at its end
// at most the best score.
std::int64_t Score(PlayerId bot, std::int64_t contest, double share, int best);

}
