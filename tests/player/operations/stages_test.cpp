/*
 * Checks how a player is set up and how it moves through the stages of a small sample content,
 * whose first stage has 3 waves and whose second, the last, has 2. Many tests write straight into
 * the live record and then ask the player, so the answers must follow from the record at that
 * moment. Others jump ahead with ProgressWaves or reload the game, and check that the record still
 * agrees with itself.
 */
#include <gtest/gtest.h>

#include "content/configuration/universal_game_configuration_manager.h"
#include "content/experiments/experiment_manager.h"
#include "content/templates/known_ets.h"
#include "player/sample_content.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(PlayerSetup, GivesANewPlayerTheFirstBoard) {
    SampleGame game;
    const schema::Player& record = game.player->Record();
    EXPECT_EQ(record.id(), 7);
    EXPECT_EQ(record.cur_stage_etid(), KnownETs::FirstStageEtid);
    EXPECT_EQ(record.last_completed_wave_index(), -1);
    EXPECT_EQ(record.min_merge_level(), 1);
    EXPECT_EQ(record.mb_cell_states_size(), 4);
    EXPECT_EQ(record.power_up_slot_states_size(), 1);
    EXPECT_EQ(record.tower_placement_states_size(), 2);
    EXPECT_EQ(game.player->CurWaveNumber(), 1);
    EXPECT_TRUE(game.player->IsUnlocked(KnownETs::FirstTowerEtid));
    EXPECT_EQ(game.player->GetActiveTowerEtid(schema::Normal), KnownETs::FirstTowerEtid);
    // -1 means that the class has no active tower, as none of its towers is unlocked yet.
    EXPECT_EQ(game.player->GetActiveTowerEtid(schema::Poison), -1);
}

TEST(PlayerSetup, GivesATestGroupItsOwnPremiumAmount) {
    struct Case {
        const char *variant, *document;
        std::int32_t amount;
    };
    // The amount in the document counts only for variant "1". Variant "0" ignores it, and a
    // document without the key falls back to the usual 20.
    for (const auto& [variant, document, amount] : {Case{"0", R"({"UGC_HardCurrencyStartingValue": 75})", 20},
                                                    {"1", R"({"UGC_HardCurrencyStartingValue": 75})", 75},
                                                    {"1", "{}", 20}}) {
        SampleGame game;
        // The configuration must be in place before the experiments start and the variant arrives;
        // only then are the initial amounts worked out again.
        ServiceLocator::UniversalGameConfiguration = std::make_shared<UniversalGameConfigurationManager>();
        ServiceLocator::UniversalGameConfiguration->Init(document);
        game.player->InitializeExperiments();
        game.player->Experiments()->ReceiveRemoteConfig({{"universal_game_configuration", variant}});
        game.player->AssertAllResourceInitialValues();
        EXPECT_EQ(game.player->GetCash(game.Now()), amount) << variant << document;
        // The locator is global, so it is emptied before the next case and for later tests.
        ServiceLocator::UniversalGameConfiguration = nullptr;
    }
}

TEST(PlayerSetup, LeavesALoadedBoardAsItIs) {
    SampleGame game;
    const std::string tower = game.player->CreateTower(0)->tower_id();
    // Hyper mode is not part of the record: it is on when the text is saved, the text is the same
    // after the reload, and yet the mode is off.
    game.player->SetHyperModeEnabled(true);
    const std::string saved = game.player->Record().DebugString();

    game.Reload();

    EXPECT_EQ(game.player->Record().DebugString(), saved);
    ASSERT_TRUE(game.player->GetTowerStateById(tower));
    EXPECT_EQ(game.player->CreateTower(0)->tower_id(), "7_1") << "tower ids never repeat";
    EXPECT_FALSE(game.player->IsHyperModeEnabled());
}

TEST(PlayerStages, NumberTheWavesThroughAllStages) {
    SampleGame game;
    schema::Player& record = game.player->Record();
    struct Case {
        const char* name;
        std::int32_t stage, wave, extra, number, stageIndex;
    };
    // The number is the waves of earlier stages, plus the index, plus 1, plus the extra waves: 3 +
    // 1 + 1 + 3 = 8. Extra waves count only on the last wave of the last stage, so the last row
    // stays at 3.
    for (const Case& c : {
             Case{"first wave", KnownETs::FirstStageEtid, 0, 0, 1, 1},
             Case{"second stage", SampleContent::SecondStage, 1, 0, 5, 2},
             Case{"last wave repeated", SampleContent::SecondStage, 1, 3, 8, 2},
             Case{"extra waves left for another stage", KnownETs::FirstStageEtid, 2, 3, 3, 1},
         }) {
        SCOPED_TRACE(c.name);
        record.set_cur_stage_etid(c.stage);
        record.set_cur_wave_index(c.wave);
        record.set_extra_wave_counter(c.extra);
        EXPECT_EQ(game.player->CurWaveNumber(), c.number);
        EXPECT_EQ(game.player->CurStageIndex(), c.stageIndex);
    }
    record.set_cur_stage_etid(SampleContent::SecondStage);
    record.set_cur_wave_index(0);
    // The extra counter is still 3 from the last case, and the last wave's index takes it in,
    // although the player stands on index 0.
    EXPECT_EQ(game.player->GetWaveNumberFromWaveIndex(1), 8) << "as the bar shows it from afar";
    EXPECT_EQ(game.player->GetStageWaveNumbers(SampleContent::SecondStage).start, 3);
    EXPECT_EQ(game.player->GetStageWaveNumbers(SampleContent::SecondStage).end, 5);
}

TEST(PlayerStages, EndAChainThatComesBackToItself) {
    SampleGame game;
    game.content->Components(SampleContent::SecondStage)
        .mutable_stage()
        ->set_next_stage_etid(KnownETs::FirstStageEtid);
    // The sample content was changed behind the player's back, so it is loaded anew. The walk
    // along the chain has to stop at the first stage seen twice.
    game.Reload();
    EXPECT_EQ(game.player->GetStageWaveNumbers(KnownETs::FirstStageEtid).start, 0);
    game.player->ProgressWaves(100);
    EXPECT_EQ(game.player->CurWaveNumber(), 1) << "there is no such wave";
}

TEST(PlayerStages, ComeToAnEndOfFreeUpgrades) {
    SampleGame game;
    auto& cost = *game.content->Components(SampleContent::PowerUp).mutable_upgrade_cost();
    // Without a card cost no lack of cards ends the upgrading, so something else must, or the call
    // below would not return.
    cost.mutable_upgrade_cost_curves(0)->clear_min_card_cost();
    game.player->ProgressWaves(1);
    EXPECT_GT(game.player->GetUpgradeLevel(SampleContent::PowerUp), 1000);
}

TEST(PlayerStages, KnowALostBossWave) {
    SampleGame game;
    schema::Player& record = game.player->Record();
    struct Case {
        const char* name;
        std::int32_t wave, lastCompleted;
        bool lostBoss;
    };
    // In these rows a boss counts as lost when the current wave is also the last completed one and
    // a boss comes next. Indices outside the stage count as boss waves, which covers the row past
    // the last wave.
    for (const Case& c : {
             Case{"never reached", 1, 0, false},
             Case{"fallen back before the boss", 1, 1, true},
             Case{"replaying an ordinary wave", 0, 0, false},
             Case{"past the last wave", 2, 2, true},
             Case{"back at the stage's start, from the map", 0, 1, false},
         }) {
        SCOPED_TRACE(c.name);
        record.set_cur_wave_index(c.wave);
        record.set_last_completed_wave_index(c.lastCompleted);
        EXPECT_EQ(game.player->LostBossWave(), c.lostBoss);
    }
    EXPECT_TRUE(game.player->IsBossWave(-1));
    EXPECT_TRUE(game.player->IsBossWave(3));
}

TEST(PlayerStages, RewardPrestigeByFiftyWaves) {
    SampleGame game;
    game.player->ProgressWaves(5);  // the last, which goes on and on
    // With n full fifties the reward is n * (n + 1) / 2: wave 149 has n = 2 and gives 3, wave 250
    // has n = 5 and gives 15.
    for (const auto& [wave, scrolls] :
         {std::pair{49, 0}, {50, 1}, {99, 1}, {100, 3}, {149, 3}, {150, 6}, {250, 15}}) {
        game.player->Record().set_extra_wave_counter(wave - 5);
        EXPECT_EQ(game.player->CalcPrestigeScrolls(), scrolls) << wave;
    }
}

TEST(PlayerStages, JumpAsIfAllEarlierWavesHadBeenWon) {
    SampleGame game;
    const schema::Player& record = game.player->Record();
    // Wave 4 is the first of the second stage, so 3 waves count as won, one of them a boss, and
    // nothing is completed in the new stage yet.
    game.player->ProgressWaves(4);

    EXPECT_EQ(record.cur_stage_etid(), SampleContent::SecondStage);
    EXPECT_EQ(record.cur_wave_index(), 0);
    EXPECT_EQ(record.last_completed_wave_index(), -1);
    EXPECT_EQ(record.boss_waves_defeated(), 1);
    EXPECT_EQ(record.waves_completed_all_time(), 3);
    EXPECT_TRUE(game.player->IsStageComplete(KnownETs::FirstStageEtid));
    EXPECT_FALSE(game.player->IsStageComplete(SampleContent::SecondStage));
    EXPECT_EQ(record.tower_placement_states_size(), 3) << "the boss wave's grant";
    EXPECT_EQ(record.tower_states_size(), 3 + record.mb_cell_states_size());
    for (const schema::TowerState& tower : record.tower_states()) {
        // Tower and place point at each other, and both sides must agree. A cell index of -1 means
        // that the tower stands on a placement.
        const std::string& standsHere =
            tower.mb_cell_index() != -1
                ? record.mb_cell_states(tower.mb_cell_index()).placed_tower_id()
                : record.tower_placement_states(tower.tower_placement_index()).placed_tower_id();
        EXPECT_EQ(standsHere, tower.tower_id());
        EXPECT_GE(tower.merge_level(), record.min_merge_level());
        EXPECT_LE(tower.merge_level(), 7);  // 4 / 6 + 6, rounded
    }
}
