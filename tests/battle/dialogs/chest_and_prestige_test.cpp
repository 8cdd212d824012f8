#include "battle/screen/hud_test.h"
#include "battle/screen/prestige_dialogs.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/known_ets.h"
#include "player/rules/grant_manager.h"
#include "player/rules/subscriptions.h"
#include "schema/player/booster.pb.h"
#include "schema/player/model_event.pb.h"
#include "shop/dialog/shop_dialog.h"
#include "simulation/state/game_loop_state.h"
#include "ui/rewards/chest_opened_dialog.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

using Chests = HudTest;
using Prestige = HudTest;

TEST_F(Chests, OpenAfterTheWaveThatWonThem) {
    Given([](Player& player) { player.ProgressWaves(5); });
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    WaitUntil([&] { return TopDialog() == "ChestOpenedDialog"; });
    EXPECT_TRUE(Shows("Wooden Chest"));
    EXPECT_TRUE(SuppressedBanner::IsActive());
    Picture("ChestShut");

    const QPoint chest = *Aim(*Find("continueButton"));
    for (int taps = 0; taps < 3; ++taps) {
        SendTouch(Touch::HastyPress, chest);
        SendTouch(Touch::Release, chest);
        Step(0.3);
    }
    SendTouch(Touch::HastyPress, chest);
    WaitFor("collectButton");
    SendTouch(Touch::Release, chest);
    SendTouch(Touch::HastyPress, chest);
    SendTouch(Touch::Release, chest);
    EXPECT_TRUE(Shows("Coins")) << "no haste hides what was won";
    Tap("collectButton");
    Step();
    EXPECT_FALSE(SuppressedBanner::IsActive());
    EXPECT_FALSE(IsPaused());

    // One from the shop's dialog opens at once, and doesn't come again after the wave.
    ShopDialog::Display(ShoppingContext::Default);
    ActivePlayer().OpenChest(Etid("e_wooden_chest"), GameTime::Now(), GrantContextType::Shop);
    PlayerCommand::Enqueue(EnemyKilledCommand::Create(1));  // which delivers its event
    EXPECT_EQ(TopDialog(), "ChestOpenedDialog");
    PressBack();
    PressBack();
    Step();
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(Chests, AndTheNextWaveWaitForATowerToBeLetGo) {
    Given([](Player& player) { player.ProgressWaves(EndOf(player, "e_hollow_path") + 1); });
    const Vector2 tower = State().activeTowerInfos[0]->boardPosition;
    Step(1);
    Carry(tower, tower + Vector2{0, 60});
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::ResetWave{});
    Step(5);
    EXPECT_TRUE(State().curDraggingTower) << TopDialog();
    EXPECT_EQ(State().waveState, WaveState::PlayerInputReceived);

    Release(tower);
    Step(0.1);
    EXPECT_EQ(TopDialog(), "ChestOpenedDialog");
    EXPECT_TRUE(State().activeEnemyInfos.empty());
}

TEST_F(Chests, ListEveryKindOfReward) {
    Open();
    schema::ChestOpenedModelEvent opening;
    opening.set_chest_etid(Etid("e_diamond_chest"));
    for (const auto& [name, amount] : {std::pair("e_coins", 12500),
                                       {"e_upgrade_currency", 300},
                                       {"e_card_acorn_popper", 12},
                                       {"e_card_hazel_twins", 4},
                                       {"e_card_winter_owl", 1},
                                       {"e_card_bramble_patch", 3},
                                       {"e_card_merge_board_slot", 2},
                                       {"e_acorn_popper", 1}}) {
        schema::Grant& grant = *opening.add_resource_grants();
        grant.set_grant_subject_id(Etid(name));
        grant.set_grant_amount(amount);
        if (std::string_view(name).starts_with("e_card_"))
            SetAmount(ActivePlayer(), grant.grant_subject_id(), amount + 3);  // some were there before
    }
    ExpectError("Resource does not have a chest_assets component defined");
    ChestOpenedDialog::Display(opening);
    Tap("continueButton");
    WaitFor("collectButton");
    Picture("ChestRewards");
    EXPECT_EQ(CountRows("chestRewards"), 7);
    EXPECT_EQ(Read("chestReward", Row("chestRewards", 1)), "+300 | Hammers");
    EXPECT_EQ(Read("chestReward", Row("chestRewards", 2)), "+12 | Acorn Popper | Common | 15/4");
    EXPECT_TRUE(Read("chestReward", Row("chestRewards", 5)).starts_with("+3 | Bramble Patch | Power-up"));
    EXPECT_TRUE(Shows("Workshop", Row("chestRewards", 6)));
    PressBack();

    ActivePlayer().SetHyperModeEnabled(true);
    ActivePlayer().ToggleHyperModeDebug();
    opening.clear_resource_grants();
    ChestOpenedDialog::Display(opening);
    Step(1.4);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(Chests, SayThatANewTowerCanBeChosen) {
    const auto tells = [&](const char* tower, int cards, int held) {
        const std::int32_t card = ActivePlayer().GetLinkedEtid(Etid(tower));
        SetAmount(ActivePlayer(), card, held);
        schema::ChestOpenedModelEvent opening;
        opening.set_chest_etid(Etid("e_silver_chest"));
        *opening.mutable_resource_grants() = MakeResourceGrants(card, cards);
        ChestOpenedDialog::Display(opening);
        Tap("continueButton");
        WaitFor("collectButton");
        const bool isNew = Shows("A new tower!");
        if (isNew) Picture("ChestWithNewTower");
        PressBack();
        return isNew;
    };
    Given([](Player& player) { player.ProgressWaves(4); });
    EXPECT_FALSE(tells("e_hazel_twins", 1, 1)) << "nobody can choose any yet";

    Given([](Player& player) {
        player.ProgressWaves(20);
        player.Record().clear_upgrade_levels();
        player.IncreaseUpgradeLevel(Etid(player, "e_nettle_kettle"));
        player.SetActiveTower(schema::Freeze, 1);
        ActivateSubscription(player, Etid(player, "e_iap_subscription_01"), "1", GameTime::Now() + 24h,
                             GameTime::Now());
    });
    if (!TopDialog().empty()) PressBack();  // the members' gifts
    for (const auto& [tower, cards, held, isNew] : {std::tuple("e_thistle_lance", 2, 2, true),
                                                    {"e_thistle_lance", 1, 3, false},
                                                    {"e_nettle_kettle", 1, 1, false},  // after an upgrade
                                                    {"e_flurry_globe", 1, 1, false},   // chosen
                                                    {"e_frostbloom", 1, 1, false}})    // the common one
        EXPECT_EQ(tells(tower, cards, held), isNew) << tower << ", " << held;
}

TEST_F(Prestige, IsOfferedWhereItPaysAndBeginsTheBattleAnew) {
    const auto standAt = [&](int wave, int lastBeganAnewAt = 0) {
        Given([=](Player& player) {
            player.ProgressWaves(wave);
            player.Record().set_prestige_count(lastBeganAnewAt > 0);
            player.Record().set_last_prestige_wave(lastBeganAnewAt);
        });
    };
    const auto isOffered = [&] {
        Tap("towerMenuButton");
        Step(0.6);
        return IsOnScreen("prestigeButton");
    };
    for (const auto& [wave, lastBeganAnewAt, isOfferedThere] :
         {std::tuple(99, 0, false), {399, 100, false}, {400, 100, true}}) {
        standAt(wave, lastBeganAnewAt);
        EXPECT_EQ(isOffered(), isOfferedThere) << wave;
    }
    Given([](Player& player) { player.Record().set_cur_wave_index(0); });  // lost, or back from the map
    EXPECT_TRUE(isOffered());

    standAt(100);
    PrestigeDialog::Display();
    Step(0.6);
    Picture("Prestige");
    EXPECT_EQ(Read("scrollsOnOffer"), "3");
    EXPECT_FALSE(Shows("{")) << "a number is missing";
    Tap("closeButton");
    EXPECT_EQ(ActivePlayer().GetCounterValue("prestige_prompt"), 1);

    Tap("towerMenuButton");
    Step(0.6);
    Picture("TowerMenuWithPrestige");
    Tap("prestigeButton");
    Tap("prestigeSelectButton");
    Picture("PrestigeConfirm");
    EXPECT_TRUE(Shows("300 waves further")) << "which is when it is offered again";
    PressBack();
    ASSERT_EQ(TopDialog(), "PrestigeDialog");
    Tap("prestigeSelectButton");
    Tap("confirmButton");
    for (int presses = 0; presses < 3; ++presses) {
        PressBack();
        if (presses == 1) Picture("PrestigeActivated");
        else Step(0.45);
        ASSERT_EQ(TopDialog(), "PrestigeActivatedDialog");
        EXPECT_TRUE(IsPaused());
    }
    WaitUntil([&] { return TopDialog().empty(); });
    EXPECT_EQ(ActivePlayer().Record().prestige_count(), 1);
    EXPECT_EQ(ActivePlayer().GetResourceValue(KnownETs::Scrolls, GameTime::Now(), true), 3);
    EXPECT_TRUE(Shows("Wave 1"));
    EXPECT_FALSE(IsPaused());

    // Too early for another.
    PrestigeDialog::Display();
    EXPECT_EQ(Read("prestigeSelectButton"), "Not yet");
    Tap("prestigeSelectButton");
    EXPECT_EQ(TopDialog(), "");
    EXPECT_EQ(ActivePlayer().Record().prestige_count(), 1);

    // From now on towers merge by themselves, as the next wave's end tells.
    for (const schema::Booster booster : {schema::BoosterCoins, schema::BoosterTowers})
        ActivePlayer().SetCooldown(booster, 8 * 3600);
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Step(1.6);
    EXPECT_EQ(TopDialog(), "AutoMergeUnlockedDialog");
    Picture("AutoMergeUnlocked");
    PressBack();
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Step(1.6);
    EXPECT_EQ(TopDialog(), "");
}

}
