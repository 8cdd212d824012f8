#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Zedoza::Game {

class ErrorWatch;
class PlayedGame;

// The same player's other device, awake while the first one is. A process holds one game, so it is a run of
// this test of its own, which goes to the first game's backend and store.
namespace SecondDevice {

// Lets a monkey play there for a while. Answers what the player was paid there, or none if the account was
// deleted there, and throws if it went wrong.
std::optional<std::vector<std::string>> Play(PlayedGame& first, std::uint32_t seed);

bool IsThis();
void Join(ErrorWatch& errors);  // there

}

}
