/*
 * Shares one fixture among the battle tests, with helpers that look up ids by name, prepare a
 * player's save and reach the scene. The static helpers take the Player they work on, so they also
 * serve inside a Given callback. The overloads without one use ActivePlayer().
 */
#pragma once

#include "battle/screen/game_scene.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/stage_chain.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// The whole game, for what lies around the board.
class HudTest : public GameTest {
protected:
    // The name has to exist among the player's templates, as the result is dereferenced at once.
    static std::int32_t Etid(const Player& player, std::string_view name) {
        return player.GetEntityTemplateByNameThisIsExpensive(name)->entity_template_id();
    }
    std::int32_t Etid(std::string_view name) { return Etid(ActivePlayer(), name); }

    // The number of the stage's last wave.
    static std::int32_t EndOf(const Player& player, std::string_view stage) {
        return player.Stages().Find(Etid(player, stage))->end;
    }
    std::int32_t EndOf(std::string_view stage) { return EndOf(ActivePlayer(), stage); }

    static void SetAmount(Player& player, std::int32_t etid, std::int32_t amount) {
        player.SetResourceValue(etid, amount, GameTime::Now(), GrantContextType::Admin);
    }
    // Exactly what the item's next level costs.
    static void GiveOneUpgrade(Player& player, std::string_view item) {
        const std::int32_t etid = Etid(player, item);
        const UpgradeCost cost = *player.GetUpgradeCost(etid);
        // Amounts are set, not added. After one upgrade nothing is left, so a second tap can't buy
        // another.
        SetAmount(player, player.GetLinkedEtid(etid), cost.towerCards);
        SetAmount(player, Etid(player, "e_upgrade_currency"), cost.upgradeCurrency);
    }
    static void FillSlots(Player& player, std::initializer_list<const char*> powerUps) {
        // The order of names is the order of slots, and a null name leaves its slot unassigned
        // with id 0.
        player.Record().clear_power_up_slot_states();
        for (const char* name : powerUps)
            player.Record().add_power_up_slot_states()->set_power_up_etid(name ? Etid(player, name) : 0);
    }

    // By the id that tutorials know it by.
    void TapForTutorial(const std::string& id) {
        QQuickItem* point = ServiceLocator::UI->Elements.GetGestureElement(id);
        ASSERT_TRUE(point) << id;
        // The registered element marks a point on a control, so its parent gets the tap.
        Tap(point->parentItem());
        Step(0.4);
    }

    // For less than a minute so far.
    bool CountsDownFrom(TimeSpan time, QQuickItem* within) {
        // Compares only the first six characters, so that the rest may run on.
        return Shows(Format::Clock(time - std::chrono::seconds(1)).first(6).toStdString(), within);
    }

    static bool IsPaused() { return ServiceLocator::GameLoopManager->IsGamePaused(); }
    // Throws std::bad_cast while another scene, such as the village, is active.
    static GameScene& Scene() { return dynamic_cast<GameScene&>(*ServiceLocator::UI->ActiveScene); }
};

}
