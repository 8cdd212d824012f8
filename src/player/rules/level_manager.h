#pragma once

#include <cstdint>

#include "common/date_time.h"

namespace Zedoza::Game {

class Player;

// Level tracks: each turns the gains of one resource into levels with rewards.
class LevelManager {
public:
    // Feeds the gain to every unlocked track that counts the resource.
    static void OnResourceAdded(Player& player, std::int32_t resourceEtid, std::int32_t amount,
                                DateTime time);

    // The levels that wait to be seen then hold what the content gives for them now.
    static void RenewUnseenRewards(Player& player, std::int32_t trackEtid);

    static std::int32_t GetLevel(const Player& player, std::int32_t trackEtid);  // counted from 1
    // What the next level asks for within this one; 0 at the top.
    static std::int32_t GetNextLevelTheshold(const Player& player, std::int32_t trackEtid);
};

}
