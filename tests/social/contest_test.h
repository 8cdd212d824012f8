#pragma once

#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "runtime/clock/game_time.h"
#include "social/social_test.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// A player to whom events, leagues and the leaderboard are open. The game begins on a Thursday at midnight.
class ContestTest : public SocialTest {
protected:
    void GivenAContestant(const std::function<void(Player&)>& change = [](Player&) {}) {
        Given([&](Player& player) {
            player.ProgressWaves(40);
            change(player);
        });
    }

    // Lets the managers' ticks come.
    void Pass(TimeSpan time) {
        PassTime(time);
        Step(0.6);
    }
};

}
