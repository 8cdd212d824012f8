// The stages, and what comes and goes on their fields, in the real window.
#include <set>

#include "battle/board/game_board.h"
#include "commands/battle/ad_bag_command.h"
#include "content/templates/known_ets.h"
#include "play/game_test.h"
#include "player/player.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

namespace {

struct BattlefieldTest : GameTest {
    static GameLoopManager& Loop() { return *ServiceLocator::GameLoopManager; }

    // With weak towers of all kinds, so that the path fills.
    void GivenWave(int wave) {
        Given([&](Player& player) {
            player.ProgressWaves(wave);
            // The list must not be empty, since its size divides below.
            const auto kinds = player.GetAllTowers();
            int next = wave;
            // Steps of five through the kinds mix them, and the levels run from 1 to 3. For wave
            // 10 the first tower gets kind 50 % size and, as next is 11 by then, level 1 + 11 % 3
            // = 3; the second gets kind 55 % size and level 1.
            for (schema::TowerState& tower : *player.Record().mutable_tower_states()) {
                tower.set_tower_etid(kinds[next++ * 5 % kinds.size()]->entity_template_id());
                tower.set_merge_level(1 + next % 3);
            }
        });
    }

    void Fight(double seconds) {
        Wait(3.2);
        // Some waves wait for the player and would stand still without this tap.
        if (State().waveState == WaveState::PendingPlayerInput) TapContinueButton();
        Wait(seconds);
    }

    std::size_t Count(const char* name) { return Board().findChildren<QQuickItem*>(name).size(); }
};

}

TEST_F(BattlefieldTest, EveryStageShowsItsWanderersAndItsBoss) {
    for (const int wave : {10, 34, 35, 50, 65, 79, 80}) {
        SCOPED_TRACE(wave);
        GivenWave(wave);
        // The boss's entrance is over before Fight has finished its own wait, so it is pictured
        // here. The picture of wave 35 is therefore taken 1.8 seconds later into the battle than
        // the others.
        if (wave == 35) {
            Wait(1.8);
            Picture("BossEncounter");
        }
        Fight(10);
        EXPECT_FALSE(State().activeEnemyInfos.empty());
        Picture("Wave" + std::to_string(wave));
    }
}

TEST_F(BattlefieldTest, InADuelEachHalfHasItsOwnWanderers) {
    Open();
    Loop().SetupForMultiplayer({1, 2}, {KnownETs::MultiplayerTestStage1A, KnownETs::MultiplayerTestStage1B});
    Wait(9);
    // Holds at most true and false, so a size of two means that enemies walk on both sides of y =
    // 300.
    std::set<bool> halves;
    for (const auto& enemy : State().activeEnemyInfos) halves.insert(enemy->position.y > 300);
    EXPECT_EQ(halves.size(), 2);
    Picture("Duel");
}

TEST_F(BattlefieldTest, EveryPowerUpIsAimedAndFiredAndLeavesNothingBehind) {
    GivenWave(58);
    Fight(9);
    Loop().SendEvent(GameEvents::SetEnemiesDisabled{true});  // so that the wave neither ends nor is lost
    const Vector2 target{100, 724};
    for (const schema::EntityTemplate* et : ActivePlayer().GetEntityTemplatesByTag(schema::PowerUp)) {
        const schema::PowerUpComponent& powerUp = et->components().power_up();
        const std::string name = ActivePlayer().GetEntityTemplateName(et->entity_template_id());
        SCOPED_TRACE(name);

        Loop().SendEvent(GameEvents::TogglePowerUp{et->entity_template_id()});
        Step();
        EXPECT_TRUE(IsOnScreen("armedPowerUp"));
        // The finger is still down after this, so the reticle can be measured before Release fires
        // the power-up.
        Carry({0, 300}, target);
        const QQuickItem* reticle = Find("reticle");
        ASSERT_TRUE(reticle);
        EXPECT_NEAR(reticle->x() + reticle->width() / 2, target.x, 2);
        // The board's items count y downwards and the battle counts it upwards, so a target at 724
        // has its reticle centred on -724.
        EXPECT_NEAR(reticle->y() + reticle->height() / 2, -target.y, 2);
        Picture("Aiming_" + name);

        Release(target);
        Wait(0.1);
        EXPECT_FALSE(IsOnScreen("armedPowerUp") || IsOnScreen("reticle"));
        if (powerUp.has_path_effect()) EXPECT_FALSE(State().activePathEffectInfos.empty());
        // More items than effects are allowed while earlier ones may still be fading. That all of
        // them go is checked after the loop, when 14 seconds have passed.
        EXPECT_GE(Count("pathEffect"), State().activePathEffectInfos.size());
        Picture("Fired_" + name);
    }
    Wait(14);
    EXPECT_EQ(Count("pathEffect"), 0);
}

TEST_F(BattlefieldTest, ABagLiesOnTheFieldUntilItsTimeIsUpOrTheBattleEnds) {
    GivenWave(14);
    // The bags are written straight into the running state, so the test needn't wait for the
    // battle to drop them.
    auto& bags = const_cast<GameLoopState&>(State()).adBagInfos;
    for (const AdBagType type : {AdBagType::Coins, AdBagType::MergeLevel, AdBagType::UpgradeCurrency}) {
        AdBagInfo& bag = *bags.emplace_back(std::make_shared<AdBagInfo>());
        bag.id = static_cast<std::int32_t>(type);
        bag.type = type;
        // The id is the type's number, so types with neighbouring numbers lie 420 apart and don't
        // cover each other.
        bag.position = {420.0f * static_cast<float>(bag.id - 1), 300};
        // The coins run out between the two counts, which come after 2 and 2 + 4 = 6 seconds. The
        // other two outlast both, so only the reset can remove them.
        bag.timeLeft = type == AdBagType::Coins ? 5 : 100;
    }
    Wait(2);
    EXPECT_EQ(Count("adBag"), 3);
    Picture("AdBags");
    Wait(4);
    EXPECT_EQ(Count("adBag"), 2);
    Loop().Reset();
    Wait(0.1);
    EXPECT_EQ(Count("adBag"), 0);
}

}
