/*
 * Walks through the tower menu: upgrading and swapping towers, filling and buying power-up slots,
 * starring a class, and where the menu opens. The tests give the player exact amounts of what an
 * upgrade costs, so that a double tap which bought twice would show. Controls are mostly reached
 * by their tutorial ids, and repeated ones by their row in a list. Results are checked in the
 * player's record as well as in the texts, and once in the damage of the shots fired.
 */
#include "battle/screen/battle_panel.h"
#include "battle/screen/hud_test.h"
#include "commands/session/admin_command.h"
#include "content/templates/known_ets.h"
#include "core/game_window.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

class TowerMenuTest : public HudTest {
protected:
    // The whole item has to lie within the window. One that is missing, or scrolled even partly
    // out, is not in sight.
    bool IsInSight(const std::string& name) {
        const QQuickItem* item = Find(name);
        return item && QRectF({}, Window().size()).contains(item->mapRectToScene(item->boundingRect()));
    }
};

TEST_F(TowerMenuTest, UpgradesATowerOnceForTheCardsItHas) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        // Makes the towers equal in kind and merge level, so damage() may take the shot of
        // whichever fires next.
        for (schema::TowerState& tower : *player.Record().mutable_tower_states()) {
            tower.set_tower_etid(KnownETs::FirstTowerEtid);
            tower.set_merge_level(1);
        }
        GiveOneUpgrade(player, "e_acorn_popper");
    });
    const std::int32_t tower = Etid("e_acorn_popper");
    const std::int32_t level = ActivePlayer().GetUpgradeLevel(tower);
    // Of the next shot; all towers are alike.
    const auto damage = [&] {
        const auto& shots = State().activeProjectileInfos;
        // Shots already in the air carry smaller ids and the damage from before an upgrade.
        // Waiting for a larger id skips them.
        const std::int32_t next = State().nextProjectileId;
        WaitUntil([&] {
            // Between waves the game waits for this button, and nothing would be shot until it is
            // tapped.
            if (IsOnScreen("waveContinueButton")) TapContinueButton();
            return !shots.empty() && shots.back()->id > next;
        });
        return shots.back()->args.impactDamage;
    };
    const BigDouble damageBefore = damage();
    // The mark says that an upgrade can be paid for. It has to be gone once the cards are spent.
    EXPECT_TRUE(Shows("!", Find("towerMenuButton")));

    TapForTutorial("tower_menu");
    EXPECT_TRUE(IsPaused());
    EXPECT_FALSE(Scene().CanStartUXScript());
    Picture("TowerMenu");
    TapForTutorial("btn_e_acorn_popper");
    ASSERT_EQ(TopDialog(), "TowerUpgradeDialog");
    Picture("TowerUpgrade");

    const std::string power = Read("powerText", Row("towerPanels", 0));
    Tap("upgradeButton", Row("towerPanels", 0));
    // The second tap comes before a step has passed. The cards pay for one level, so the level may
    // rise by one only.
    Tap("upgradeButton", Row("towerPanels", 0));
    Step();
    EXPECT_EQ(ActivePlayer().GetUpgradeLevel(tower), level + 1);
    EXPECT_NE(Read("powerText", Row("towerPanels", 0)), power);
    EXPECT_FALSE(IsEnabled("upgradeButton", Row("towerPanels", 0)));

    TapForTutorial("close_btn_e_acorn_popper");
    EXPECT_EQ(Read("levelText", Find("btn_e_acorn_popper")), "Level " + std::to_string(level + 1));
    Tap("bonusDmgButton", Row("towerClasses", 0));
    EXPECT_TRUE(Shows("acorn popper class"));
    // The hint goes by itself, without another tap.
    Step(4.1);
    EXPECT_FALSE(IsOnScreen("infoBubble"));

    PressBack();
    Step(0.6);
    EXPECT_FALSE(IsPaused());
    EXPECT_FALSE(Shows("!", Find("towerMenuButton")));
    EXPECT_GT(damage(), damageBefore);
}

TEST_F(TowerMenuTest, WritesThePowerOfManyStarsAndLevelsShort) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        (*player.Record().mutable_tower_stars())[schema::Normal] = 31;
        (*player.Record().mutable_upgrade_levels())[KnownETs::FirstTowerEtid] = 137;
    });
    TapForTutorial("tower_menu");
    TapForTutorial("btn_e_acorn_popper");
    const std::string power = Read("powerText", Row("towerPanels", 0));
    EXPECT_TRUE(power.starts_with("Power ") && power.size() <= 16) << power;
    Picture("TowerUpgradeOfManyStars");
}

TEST_F(TowerMenuTest, SwipesToAnotherTowerOfTheClassAndPutsItOnTheBoard) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        // Sets up three neighbouring pages: tower 0 on the board, tower 1 unlocked but not in use,
        // tower 2 locked.
        player.UnlockItem(player.GetTowerEtid(schema::Normal, 1));
        player.Record().mutable_unlocked_items()->erase(player.GetTowerEtid(schema::Normal, 2));
        player.Record().mutable_tower_states(0)->set_tower_etid(player.GetTowerEtid(schema::Normal, 0));
    });
    TapForTutorial("tower_menu");
    TapForTutorial("btn_e_acorn_popper");
    // Drags from the middle of the window in ten even moves and returns the page that the panels
    // settle on. With besideATap, a second finger taps elsewhere halfway through.
    const auto swipe = [&](int distance, bool besideATap = false) {
        const QPoint from(Window().width() / 2, Window().height() / 2);
        SendTouch(Touch::Press, from);
        for (int step = 1; step <= 10; ++step) {
            SendTouch(Touch::Move, from + QPoint(distance * step / 10, 0));
            if (step != 5 || !besideATap) continue;
            for (const Touch touch : {Touch::Press, Touch::Release}) SendTouch(touch, from / 2, 1);
        }
        SendTouch(Touch::Release, from + QPoint(distance, 0));
        Step(0.5);
        const QQuickItem* first = Row("towerPanels", 0);
        // The first panel moves left as pages go by, and the second one's x is the width of a
        // page. With pages 1000 apart, a first panel at -1000 gives 1.
        return qRound(-first->mapToScene({}).x() / Row("towerPanels", 1)->x());
    };
    EXPECT_EQ(swipe(500), 0) << "nothing lies before the first";
    EXPECT_EQ(swipe(-80), 0) << "too short";
    EXPECT_EQ(swipe(-500), 1) << "one page, however long";
    EXPECT_EQ(swipe(-80, true), 1) << "too short, whatever another finger taps";

    Tap("setActiveButton", Row("towerPanels", 1));
    Step();
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).tower_etid(),
              ActivePlayer().GetTowerEtid(schema::Normal, 1));
    // The two pages trade labels: the tower that was in use can be chosen again.
    EXPECT_EQ(Read("setActiveButton", Row("towerPanels", 0)), "Set Active");
    EXPECT_EQ(Read("setActiveButton", Row("towerPanels", 1)), "Active");

    EXPECT_EQ(swipe(-500), 2);
    EXPECT_FALSE(IsOnScreen("setActiveButton", Row("towerPanels", 2))) << "it is still locked";
    Picture("TowerLocked");
}

TEST_F(TowerMenuTest, PutsPowerUpsIntoSlotsAndBuysAnotherSlot) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        for (const char* name : {"e_thunder_nut", "e_honey_pot", "e_firefly_jar"})
            player.UnlockItem(Etid(player, name));
        FillSlots(player, {"e_thunder_nut"});
        (*player.Record().mutable_upgrade_levels())[Etid(player, "e_power_up_slot")] = 1;
        // Comes after the level is set, because the cost is that of the next level.
        GiveOneUpgrade(player, "e_power_up_slot");
    });
    // The slot's index from 0, or -1 for a power-up that is in none.
    const auto slotOf = [&](const char* name) { return ActivePlayer().GetPowerUpSlot(Etid(name)); };
    const auto takeAlong = [&](const std::string& name) {
        TapForTutorial("btn_" + name);
        TapForTutorial("activate_btn_" + name);
    };
    TapForTutorial("tower_menu");

    takeAlong("e_honey_pot");
    EXPECT_EQ(slotOf("e_honey_pot"), 0) << "the only slot changes hands";
    PressBack();

    TapForTutorial("btn_e_power_up_slot");
    Picture("UtilityUpgrade");
    TapForTutorial("upgrade_btn_e_power_up_slot");
    PressBack();
    // The first takeAlong pushed this one out of slot 0. The bought slot 1 is empty, so the honey
    // pot may stay.
    takeAlong("e_thunder_nut");
    EXPECT_EQ(slotOf("e_thunder_nut"), 1) << "an empty slot comes first";
    PressBack();

    takeAlong("e_firefly_jar");
    Picture("PowerUpSwap");
    // Both slots are taken now, so the player is asked which one to give up. Row 1 holds the
    // thunder nut.
    ASSERT_EQ(CountRows("swapSlots"), 2);
    Tap(Row("swapSlots", 1));
    Step(0.6);
    EXPECT_EQ(slotOf("e_firefly_jar"), 1);
    EXPECT_EQ(slotOf("e_thunder_nut"), -1);
    Tap("deactivateButton");
    EXPECT_EQ(slotOf("e_firefly_jar"), -1);
    // Only a tenth of a second goes by, so the tap on the button that has just appeared still
    // counts as part of the first one.
    Step(0.1);
    Tap("activateButton");
    EXPECT_EQ(slotOf("e_firefly_jar"), -1) << "a double tap undoes nothing";

    PressBack();
    Picture("TowerMenuPowerUps");
    PressBack();
    Step(0.4);
    EXPECT_EQ(CountRows("powerUpSlots"), 2);
    EXPECT_EQ(Read("powerUpButton", Row("powerUpSlots", 1)), "Un-Assigned");
}

TEST_F(TowerMenuTest, StarsAClassAfterAPrestige) {
    Given([](Player& player) { player.ProgressWaves(12); });
    TapForTutorial("tower_menu");
    EXPECT_FALSE(IsOnScreen("classUpgradeButton"));

    Given([](Player& player) {
        player.Record().set_prestige_count(1);
        (*player.Record().mutable_tower_stars())[schema::Freeze] = 6;
        (*player.Record().mutable_upgrade_levels())[player.GetTowerEtid(schema::Freeze, 0)] = 12;
        // The cost is asked for with the six stars already set. The one extra scroll has to be
        // left over, which shows that two taps paid once.
        SetAmount(player, KnownETs::Scrolls, player.GetTowerClassUpgradeCost(schema::Freeze) + 1);
    });
    TapForTutorial("tower_menu");
    Tap("classUpgradeButton", Row("towerClasses", 1));
    Picture("ClassUpgrade");
    Tap("upgradeButton");
    Tap("upgradeButton");
    Step();
    EXPECT_EQ(Read("starsText"), "Stars: 7");
    EXPECT_EQ(Read("scrollsAmountText"), "Scrolls: 1");
    EXPECT_FALSE(IsEnabled("upgradeButton"));
    PressBack();

    QQuickItem* section = Row("towerClasses", 1);
    // Tells which button the hint's tip points at. pointsTo is a fraction of the bubble's width:
    // at 0.25 and a width of 400 the probe is (100, -20), just above the bubble, and has to fall
    // within the button.
    const auto pointsAt = [&](const char* name) {
        const QQuickItem& bubble = *Find("infoBubble");
        const QQuickItem& button = *Find(name, section);
        const QPointF aboveItsTip(bubble.property("pointsTo").toDouble() * bubble.width(), -20);
        return button.contains(button.mapFromItem(&bubble, aboveItsTip));
    };
    Tap("bonusDmgButton", section);
    Picture("TowerMenuBonus");
    // Tapped while the first hint is still up, so it mustn't move the hint. After 3.5 seconds the
    // same tap opens its own.
    Tap("prestigeInfoButton", section);
    EXPECT_TRUE(pointsAt("bonusDmgButton")) << "one hint at a time";
    Step(3.5);
    Tap("prestigeInfoButton", section);
    Picture("TowerMenuStars");
    EXPECT_TRUE(pointsAt("prestigeInfoButton"));
}

TEST_F(TowerMenuTest, TakesOverFromTheShopWhenAChestAllowsAnUpgrade) {
    UseDeveloperBuild();
    // Wave 5 comes before the tower menu opens and wave 12 after, so the same chest leaves the
    // shop open once and closes it once.
    for (const int wave : {5, 12}) {
        Given([=](Player& player) {
            player.ProgressWaves(wave);
            // Both items can be raised, which makes it matter which of them the menu shows.
            for (const char* item : {"e_min_merge_level", "e_acorn_popper"})
                SetAmount(player, player.GetLinkedEtid(Etid(player, item)), 10'000);
            SetAmount(player, KnownETs::UpgradeCurrency, 1'000'000);
        });
        auto* shop = new BattlePanel;
        // The scene becomes the panel's parent and deletes it along with itself.
        shop->setParent(&Scene());
        Scene().setProperty("shopMenu", QVariant::fromValue(shop));
        Step(0.6);
        Tap("shopButton");
        ASSERT_TRUE(shop->IsOpen());

        PlayerCommand::Enqueue(AdminCommand::OpenChest(Etid("e_wooden_chest")));
        Step(0.5);
        EXPECT_EQ(shop->IsOpen(), wave == 5) << "the towers open with wave 6";
    }
    // Looks at the last round, wave 12, where the tower menu has taken the shop's place.
    EXPECT_TRUE(IsPaused());
    EXPECT_TRUE(IsInSight("btn_e_acorn_popper")) << "the topmost of both";
}

TEST_F(TowerMenuTest, OpensWhereSomethingCanBeRaised) {
    for (const char* item : {"e_min_merge_level", "e_acorn_popper"}) {
        SCOPED_TRACE(item);
        Given([=](Player& player) {
            player.ProgressWaves(12);
            // Pays for this item's upgrade, so the menu has to open scrolled to it. The two items
            // are tried in turn, so a fixed starting position would not do for both unless both
            // fit in view.
            GiveOneUpgrade(player, item);
        });
        TapForTutorial("tower_menu");
        EXPECT_TRUE(IsInSight(std::string("btn_") + item));
    }
}

}
