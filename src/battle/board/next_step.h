#pragma once

namespace Zedoza::Game {

class Player;

// What the board invites the player to do while there is room beside the path.
enum class NextStep { None, Buy, Place };

NextStep FindNextStep(const Player& player);

}
