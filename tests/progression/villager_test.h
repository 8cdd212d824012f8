/*
 * Gives tests about returning players a save at a chosen wave, an absence of a chosen length, a
 * way into the village and a simple way to grant resources.
 */
#pragma once

#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// For what the village holds out to a player who comes back.
class VillagerTest : public GameTest {
protected:
    // The change runs last, so it can override whatever the progress to that wave has set.
    void GivenWave(int wave, const std::function<void(Player&)>& change = [](Player&) {}) {
        Given([&](Player& player) {
            player.ProgressWaves(wave);
            player.Record().clear_level_state();
            change(player);
        });
    }
    // Each open dialog must give way to a back press, or the loop does not end.
    void EnterVillage() {
        while (!TopDialog().empty()) PressBack(), Step();  // the coins of an absence
        GoToVillage();
    }
    // The game is closed first so that the time passes while it is not running.
    void ComeBackAfter(TimeSpan time) {
        Close();
        PassTime(time);
        Open();
    }
    // Looks at the topmost dialog only, so one covered by another does not count.
    void WaitForDialog(std::string_view type) {
        WaitUntil([&] { return TopDialog() == type; });
    }

    static void Give(Player& player, std::int32_t resource, int amount) {
        player.GrantResource(resource, amount, GameTime::Now(), GrantContextType::MOTD);
    }
};

}
