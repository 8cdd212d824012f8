#pragma once

#include <vector>

namespace schema {
class ScratchCardComponent;
class ScratchCardReward;
}

namespace Zedoza::Game {

class Player;

// Draws once from the player's default stream. Null for a card without prizes.
const schema::ScratchCardReward* ChooseWinningPrize(const schema::ScratchCardComponent& card, Player& player);

// The card's cells, nine at most: the winner three times, one other prize twice, further ones once.
std::vector<const schema::ScratchCardReward*> GetScratchCardRewardsDisplay(
    const schema::ScratchCardComponent& card, const schema::ScratchCardReward& winner);

}
