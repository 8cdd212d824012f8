/*
 * Draws a prize by its chance and lays out the card that shows it. The layout takes the drawn
 * prize as its winner and knows it by address, so both calls need the same card object.
 */
#include "player/features/scratch_card.h"

#include <algorithm>
#include <limits>

#include "common/numbers/shuffle.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "schema/content/offer.pb.h"

namespace Zedoza::Game {

constexpr std::size_t MostCells = 9;

const schema::ScratchCardReward* ChooseWinningPrize(const schema::ScratchCardComponent& card,
                                                    Player& player) {
    if (card.rewards().empty()) return nullptr;
    float sum = 0;
    float withoutChance = 0;
    for (const schema::ScratchCardReward& reward : card.rewards()) {
        sum += reward.chance();
        if (reward.chance() == 0) ++withoutChance;
    }
    // Prizes with a chance of 0 share what the others leave: 0.5, 0.3, 0 and 0 give the last two
    // 0.1 each. Chances that add up to more than 1 are scaled down instead.
    const float share = sum < 1 && withoutChance > 0 ? (1 - sum) / withoutChance : 0;
    const float whole = std::max(sum, 1.0f);

    const float drawn =
        static_cast<float>(player.Random().RollExclusive(1, std::numeric_limits<std::int32_t>::max())) *
        0x1p-31f;
    float reached = 0;
    for (const schema::ScratchCardReward& reward : card.rewards()) {
        reached += (reward.chance() == 0 ? share : reward.chance()) / whole;
        if (drawn < reached) return &reward;
    }
    // Reached when the chances fall short of 1 and no prize takes the rest, or through rounding.
    return &card.rewards(0);
}

std::vector<const schema::ScratchCardReward*> GetScratchCardRewardsDisplay(
    const schema::ScratchCardComponent& card, const schema::ScratchCardReward& winner) {
    std::vector<const schema::ScratchCardReward*> others;
    for (const schema::ScratchCardReward& reward : card.rewards())
        if (&reward != &winner) others.push_back(&reward);
    Shuffle(others);

    std::vector cells{&winner, &winner, &winner};
    // The insert below adds this prize again, which makes its pair.
    if (!others.empty()) cells.push_back(others.front());
    cells.insert(cells.end(), others.begin(), others.end());
    cells.resize(std::min(cells.size(), MostCells));
    return cells;
}

}
