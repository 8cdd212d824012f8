// What an update of the content does to a save.
#include <gtest/gtest.h>

#include "commands/battle/stage_commands.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/battle/wave_commands.h"
#include "commands/economy/offer_commands.h"
#include "commands/progression/reward_commands.h"
#include "content/templates/known_ets.h"
#include "player/features/daily_bonus_manager.h"
#include "player/meta_game.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "player/sample_content.h"
#include "runtime/logging/log_recorder.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

namespace {

// The road of the sample game is these two stages, waves 1 to 3 and 4 to 5, so ProgressWaves(5)
// leads to its last wave.
constexpr std::int32_t FirstStage = KnownETs::FirstStageEtid;   // 3 waves
constexpr std::int32_t LastStage = SampleContent::SecondStage;  // 2 waves
constexpr std::int32_t NewStage = 60002;

// Gives the stage in the content itself, so a test edits the content through it and the save meets
// the change at the next Reload.
schema::StageComponent& Stage(SampleGame& game, std::int32_t etid) {
    return *game.content->Components(etid).mutable_stage();
}

// Puts a copy of the first stage, with its three waves, behind one stage and before another; an
// after of 0 makes it the last one. The copy brings along the original's next stage, so that link
// is set after copying.
void AddStage(SampleGame& game, std::int32_t before, std::int32_t after) {
    game.content->Add(NewStage, "e_stage_new", "", {schema::Stage});
    Stage(game, NewStage) = Stage(game, FirstStage);
    Stage(game, NewStage).set_next_stage_etid(after);
    Stage(game, before).set_next_stage_etid(NewStage);
}

}

// Wave indexes count from 0, and the last one won is normally one below the current one. Losing
// the third wave therefore turns 2 and 1 into 1 and 0. When the whole last stage goes, the player
// lands on the last wave of the first stage with that wave already won: 2 and 2.
TEST(ContentChanges, LeaveAPlayerOnAWaveThatThereIs) {
    struct Case {
        const char* name;
        std::int32_t stage, wave, lastWon;  // before
        void (*change)(SampleGame&);
        std::int32_t stageAfter, waveAfter, lastWonAfter;
    };
    const auto nothing = [](SampleGame&) {};
    const auto shorten = [](SampleGame& game) { Stage(game, FirstStage).mutable_waves()->RemoveLast(); };
    const auto replace = [](SampleGame& game) { AddStage(game, FirstStage, 0); };
    const auto insert = [](SampleGame& game) { AddStage(game, FirstStage, LastStage); };
    const auto end = [](SampleGame& game) { Stage(game, FirstStage).clear_next_stage_etid(); };
    for (const Case& c : {
             Case{"no change", FirstStage, 2, 1, nothing, FirstStage, 2, 1},
             Case{"a stage got shorter", FirstStage, 2, 1, shorten, FirstStage, 1, 0},
             Case{"another stage got shorter", LastStage, 1, 0, shorten, LastStage, 1, 0},
             Case{"a stage was replaced", LastStage, 1, 0, replace, NewStage, 1, 0},
             Case{"a stage came between", LastStage, 1, 0, insert, LastStage, 1, 0},
             Case{"the last stage went", LastStage, 1, 0, end, FirstStage, 2, 2},
         }) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        schema::Player& record = game.player->Record();
        // Whoever is on the last stage has completed the first, and the record must say so to be a
        // plausible save.
        if (c.stage == LastStage) (*record.mutable_completed_stages())[FirstStage] = true;
        record.set_cur_stage_etid(c.stage);
        record.set_cur_wave_index(c.wave);
        record.set_last_completed_wave_index(c.lastWon);
        c.change(game);
        game.Reload();

        const schema::Player& fitted = game.player->Record();
        EXPECT_EQ(fitted.cur_stage_etid(), c.stageAfter);
        EXPECT_EQ(fitted.cur_wave_index(), c.waveAfter);
        EXPECT_EQ(fitted.last_completed_wave_index(), c.lastWonAfter);
        EXPECT_TRUE(game.player->GetWaveConfig(fitted.cur_wave_index()));
    }
}

// Wave 5 is the second one, index 1, of the inserted stage. With that stage off the road the
// player begins the one after it: index 0, and -1 because nothing of it is won.
TEST(ContentChanges, BeginAStageAtItsFirstWaveIfTheOneBeforeIsTakenOut) {
    SampleGame game;
    AddStage(game, FirstStage, LastStage);
    game.Reload();
    game.player->ProgressWaves(5);
    ASSERT_EQ(game.player->Record().cur_stage_etid(), NewStage);
    ASSERT_EQ(game.player->Record().cur_wave_index(), 1);
    Stage(game, FirstStage).set_next_stage_etid(LastStage);
    game.Reload();
    EXPECT_EQ(game.player->Record().cur_stage_etid(), LastStage);
    EXPECT_EQ(game.player->Record().cur_wave_index(), 0);
    EXPECT_EQ(game.player->Record().last_completed_wave_index(), -1);
}

// Winning the last wave again raises the wave number though the road has no further wave. A stage
// added later must not set that number back, and the bosses must count as for a newcomer who got
// equally far on the longer road.
TEST(ContentChanges, LeaveWhoeverWinsTheLastWaveAgainAndAgainTheNumber) {
    for (const auto& [wins, isOlderSave] : {std::pair(1, false), {3, false}, {4, true}, {9, true}}) {
        SampleGame game;
        game.player->ProgressWaves(5);
        for (int i = 0; i < wins; ++i) Execute(game, WaveCompleteCommand::Create());
        if (isOlderSave) game.player->Record().clear_road();
        AddStage(game, LastStage, 0);  // of three waves
        game.Reload();
        EXPECT_EQ(game.player->Record().cur_stage_etid(), NewStage);

        SampleGame newcomer;
        AddStage(newcomer, LastStage, 0);
        newcomer.Reload();
        // The longer road has 8 waves, so ProgressWaves is asked for no more and the rest are wins
        // of the last wave. With 9 wins the goal is 14: up to 8 first, then six more wins.
        newcomer.player->ProgressWaves(std::min(5 + wins, 8));
        while (newcomer.player->CurWaveNumber() < 5 + wins) Execute(newcomer, WaveCompleteCommand::Create());
        EXPECT_EQ(game.player->Record().boss_waves_defeated(),
                  newcomer.player->Record().boss_waves_defeated())
            << "their bosses are equally strong";

        // Each win moves the number on by exactly one, also across the end of the road: after 3
        // wins it starts at 8 and is checked up to 11.
        for (int wave = 5 + wins; wave < 5 + wins + 4; ++wave) {
            EXPECT_EQ(game.player->CurWaveNumber(), wave);
            Execute(game, WaveCompleteCommand::Create());
        }
    }
}

// Wave 5 and four wins make 9. That number must survive the road shrinking to three waves, both
// for a player at the end and for one visiting the first stage, who first has to win up to index
// 2.
TEST(ContentChanges, LeaveWhoeverHasWonAllTheNumberIfTheLastStageGoes) {
    for (const auto& [isOnTrip, isOlderSave] :
         {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
        SCOPED_TRACE(testing::Message() << "trip " << isOnTrip << ", older save " << isOlderSave);
        SampleGame game;
        game.player->ProgressWaves(5);
        for (int wins = 0; wins < 4; ++wins) Execute(game, WaveCompleteCommand::Create());
        if (isOnTrip) Execute(game, SetStageCommand::Create(FirstStage));
        if (isOlderSave) game.player->Record().clear_road();
        Stage(game, FirstStage).clear_next_stage_etid();
        game.Reload();
        while (game.player->Record().cur_wave_index() < 2) Execute(game, WaveCompleteCommand::Create());
        EXPECT_EQ(game.player->CurWaveNumber(), 9);
    }
}

// Two wins on the visit lead to the third wave, index 2. When that wave goes, the visitor stands
// on the second, and the number is that of the visited stage, not the 6 reached at the end.
TEST(ContentChanges, LeaveWhoeverVisitsAStageFromTheEndOnAWaveThatThereIs) {
    SampleGame game;
    game.player->ProgressWaves(5);
    Execute(game, WaveCompleteCommand::Create());
    Execute(game, SetStageCommand::Create(FirstStage));
    for (int wins = 0; wins < 2; ++wins) Execute(game, WaveCompleteCommand::Create());
    Stage(game, FirstStage).mutable_waves()->RemoveLast();
    game.Reload();
    EXPECT_EQ(game.player->CurWaveNumber(), 2);
}

// With the added stage, winning wave 5 completes the last stage and leads to wave 6. Once the link
// is gone, that stage is the end again and no longer complete, but the number stays 6.
TEST(ContentChanges, LeadOnFromAStageWhoseNextOneIsGone) {
    SampleGame game;
    AddStage(game, LastStage, 0);
    game.Reload();
    game.player->ProgressWaves(5);
    Execute(game, WaveCompleteCommand::Create());
    ASSERT_TRUE(game.player->IsStageComplete(LastStage));
    Stage(game, LastStage).clear_next_stage_etid();
    game.Reload();
    EXPECT_FALSE(game.player->IsStageComplete(LastStage));
    EXPECT_EQ(game.player->CurWaveNumber(), 6);
}

TEST(ContentChanges, BringTowersBackFromPlacementsThatAreGone) {
    SampleGame game;
    schema::Player& record = game.player->Record();
    while (record.tower_placement_states_size() < game.player->GetMaxTowerPlacements())
        record.add_tower_placement_states();
    const int last = record.tower_placement_states_size() - 1;
    const std::string tower = game.player->CreateTower(0)->tower_id();
    ASSERT_TRUE(Execute(game, MoveTowerCommand::Create(tower, last, false))->successful());
    // A placement takes two numbers of the positions, so 2 * last keeps placements 0 to last - 1:
    // with last at 3, six numbers stay.
    for (const std::int32_t stage : {FirstStage, LastStage})
        Stage(game, stage).mutable_tower_positions()->Truncate(2 * last);
    game.Reload();
    // The tower returns to a cell of the board, and both sides of the old link are cleared: its
    // own index and the placement's tower id.
    EXPECT_GE(game.player->GetTowerStateById(tower)->mb_cell_index(), 0);
    EXPECT_EQ(game.player->GetTowerStateById(tower)->tower_placement_index(), -1);
    EXPECT_EQ(game.player->Record().tower_placement_states(last).placed_tower_id(), "");
}

// The state names the bank it belongs to, so both the name and the savings must pass on: 30 from
// before and 3 from after make 33.
TEST(ContentChanges, LeaveSavingsToTheNextPiggyBank) {
    constexpr std::int32_t NewBank = 62000;
    MetaGame game;
    game.Send(FillPiggyBankCommand::Create(30));
    game.content->Add(NewBank, "e_new_bank", "", {schema::PiggyBank});
    // Copied before the old id is added again without a bank, as the components are read from
    // there.
    game.content->Components(NewBank) = game.content->Components(MetaGame::Bank);
    game.content->Add(MetaGame::Bank, "e_no_bank", "");
    game.Reload();
    game.Seat();
    game.Send(FillPiggyBankCommand::Create(3));
    EXPECT_EQ(game.player->Record().piggy_bank_state().etid(), NewBank);
    EXPECT_EQ(game.player->Record().piggy_bank_state().amount(), 33);
}

// A reload alone must not call for new cards. The first check shows that, so the second one can
// only fail because of the missing card.
TEST(ContentChanges, DealAnewTheCardsThatShowWhatIsGone) {
    MetaGame game;
    game.Send(UpdateDailyBonusStateCommand::Create(MetaGame::Cards));
    const auto isDealt = [&] {
        game.Reload();
        game.Seat();
        return !DailyBonusManager::DailyBonusUpdateRequired(*game.player, MetaGame::Cards, game.Now());
    };
    EXPECT_TRUE(isDealt());
    const std::int32_t first = DailyBonusManager::GetState(*game.player, MetaGame::Cards)
                                   ->random_cards()
                                   .first_card()
                                   .grant_subject_id();
    game.content->Add(first, "e_gone", "");
    EXPECT_FALSE(isDealt());
}

TEST(ContentChanges, PayForALevelWhoseCardsAreGoneWhatItHoldsNow) {
    MetaGame game;
    const auto setReward = [&](std::int32_t resource) {
        game.content->Components(KnownETs::FeaturePlayerLevel)
            .mutable_level_config()
            ->mutable_levels(1)
            ->mutable_rewards(0)
            ->set_grant_subject_id(resource);
    };
    // The level is reached while its reward is still the card; the gems take its place only after
    // the card is gone.
    setReward(SampleContent::RareTowerCard);
    game.player->GrantResource(MetaGame::Experience, 10, game.Now(), GrantContextType::Admin);
    game.content->Add(SampleContent::RareTowerCard, "e_gone", "");
    setReward(MetaGame::Gems);
    game.Reload();
    game.Seat();
    // Read after the reload, so the 20 gems must come from acknowledging the level.
    const int gems = game.player->GetResourceValue(MetaGame::Gems, game.Now(), false);
    game.Send(AcknowledgeLevelUpCommand::Create(KnownETs::FeaturePlayerLevel));
    EXPECT_EQ(game.player->GetResourceValue(MetaGame::Gems, game.Now(), false), gems + 20);
}

// Wave 4 is the first of the last stage. The stage put before it counts as complete, since the
// player is already past it, and its boss as defeated, which makes two with that of the first
// stage.
TEST(ContentChanges, OpenTheWayPastANewStage) {
    SampleGame game;
    game.player->ProgressWaves(4);
    AddStage(game, FirstStage, LastStage);
    game.Reload();
    EXPECT_TRUE(game.player->IsStageComplete(NewStage));
    EXPECT_FALSE(game.player->IsStageComplete(LastStage));
    EXPECT_EQ(game.player->Record().boss_waves_defeated(), 2) << "the next one is as strong as a newcomer's";
}

// The player has won the end of the road and goes back to the start of the same stage. A stage
// added behind it must neither move the player on nor end the trip.
TEST(ContentChanges, LeaveATripToTheBeginningOfTheLastStageATripWhenOthersFollow) {
    SampleGame game;
    game.player->ProgressWaves(5);
    Execute(game, WaveCompleteCommand::Create());
    Execute(game, SetStageCommand::Create(LastStage));
    AddStage(game, LastStage, 0);
    game.Reload();
    EXPECT_EQ(game.player->Record().cur_stage_etid(), LastStage);
    EXPECT_TRUE(game.player->Record().revisits_stage()) << "or it is taken for a stage just completed";
}

// The content has no etid 999, so the first tower and the power-up are lost. The reload removes
// the tower, frees its cell and pays coins for it: at merge level 3 it is worth four towers, hence
// 4 * price.
TEST(ContentChanges, PayBackTowersThatAreGone) {
    SampleGame game;
    schema::TowerState* tower = game.player->CreateTower(0);
    tower->set_tower_etid(999);
    tower->set_merge_level(3);  // of four
    game.player->CreateTower(0);
    game.player->Record().mutable_power_up_slot_states(0)->set_power_up_etid(999);
    const auto coins = game.player->GetCoins(game.Now());
    const int price = static_cast<int>(Progression::CalcTowerCost(*game.player->CurStage(), 1).ToDouble());
    game.Reload();

    EXPECT_EQ(game.player->Record().tower_states_size(), 1);
    int taken = 0;
    for (const auto& cell : game.player->Record().mb_cell_states()) taken += !cell.placed_tower_id().empty();
    EXPECT_EQ(taken, 1);
    EXPECT_EQ(game.player->GetCoins(game.Now()), coins + 4 * price);
    EXPECT_TRUE(game.player->HasEmptyPowerUpSlot());
}

// Three upgrades, from level 1 to 4, spend some of the 100 hammers. They come back when the tower
// goes, but once only: a second start adds nothing, and the returning tower keeps level 4 without
// being paid for again.
TEST(ContentChanges, PayBackTheHammersOfLostTowersOnce) {
    for (const bool isOlderSave : {false, true}) {
        SCOPED_TRACE(isOlderSave);
        SampleGame game;
        game.player->InitializeExperiments();
        const auto hammers = [&] {
            return game.player->GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), false);
        };
        for (const std::int32_t etid : {KnownETs::UpgradeCurrency, SampleContent::RareTowerCard})
            game.player->GrantResource(etid, 100, game.Now(), GrantContextType::Admin);
        for (int level = 1; level < 4; ++level)
            Execute(game, UpgradeLevelCommand::Create(SampleContent::RareTower));
        ASSERT_LT(hammers(), 100);
        if (isOlderSave) game.player->Record().clear_counters();

        // A full copy, since the entry it is read from is replaced next.
        const schema::EntityTemplate tower = *game.player->GetEntityTemplateById(SampleContent::RareTower);
        game.content->Add(SampleContent::RareTower, "e_no_tower", "");
        for (int start = 0; start < 2; ++start) {
            game.Reload();
            EXPECT_EQ(hammers(), 100);
        }
        game.content->Add(SampleContent::RareTower, "e_tower_rare", "", {schema::Tower});
        game.content->Components(SampleContent::RareTower) = tower.components();
        game.Reload();
        EXPECT_EQ(game.player->GetUpgradeLevel(SampleContent::RareTower), 4);
        EXPECT_EQ(hammers(), 100);
    }
}

// The tower is chosen by its place, 1, but the choice must hold for the tower itself, even when a
// new one sorts before it.
TEST(ContentChanges, LeaveTheChosenTowerChosen) {
    constexpr std::int32_t NewTower = 60009;  // as rare as the chosen one, and before it by its id
    SampleGame game;
    const auto chosen = [&] { return game.player->GetActiveTowerEtid(schema::Normal); };
    game.player->SetActiveTower(schema::Normal, 1);
    ASSERT_EQ(chosen(), SampleContent::RareTower);

    game.content->Add(NewTower, "e_tower_new", "", {schema::Tower});
    game.content->Components(NewTower) = game.content->Components(SampleContent::RareTower);
    game.Reload();
    EXPECT_EQ(chosen(), SampleContent::RareTower);

    game.player->Record().clear_active_tower_etids();  // as older saves are
    game.Reload();
    EXPECT_EQ(chosen(), SampleContent::RareTower);

    // A tower of another class can't remain the Normal choice, so the choice falls back to the
    // first tower.
    game.content->Components(SampleContent::RareTower).mutable_tower()->set_tower_class(schema::Poison);
    game.Reload();
    EXPECT_EQ(chosen(), KnownETs::FirstTowerEtid);
}
