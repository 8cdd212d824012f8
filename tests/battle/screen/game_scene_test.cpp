#include "battle/screen/game_scene.h"

#include "battle/screen/battle_screen_test.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

using GameSceneTest = BattleScreenTest;

TEST_F(GameSceneTest, ShowsTheWalletAndTheWave) {
    GameScene& scene = LoadScene();
    const auto* coins = scene.findChild<QQuickItem*>("coins");
    const auto* trail = scene.findChild<WaveBar*>();
    const auto currentWave = [&] {
        return trail->Segments().at(trail->property("curBarIndex").toInt())->property("waveNumber").toInt();
    };
    EXPECT_EQ(coins->property("amount"), "100");
    EXPECT_EQ(currentWave(), 1);

    PlayerCommand::Enqueue(EnemyKilledCommand::Create(1400));
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());

    EXPECT_EQ(coins->property("amount"), "1.5K");
    EXPECT_EQ(currentWave(), 2);
}

TEST_F(GameSceneTest, MeasuresTheWaveByTheHealthItHasLeft) {
    GameScene& scene = LoadScene();
    auto& state = const_cast<GameLoopState&>(*Loop().State());
    state.totalEnemyHealth = 400;
    state.enemyHealthLeft = 100;

    Step();

    EXPECT_FLOAT_EQ(scene.findChild<WaveBar*>()->property("progress").toFloat(), 0.75f);
}

TEST_F(GameSceneTest, PresentsTheGrantsOfAFirstWinAndPlaysOn) {
    player->Record().set_cur_wave_index(1);
    LoadScene();
    const auto cheerSize = [this] { return Find("waveCheer")->scale(); };

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    EXPECT_TRUE(Loop().IsGamePaused()) << "a moment to enjoy it";
    Play(2);
    EXPECT_EQ(OpenDialog(), "WaveCompleteGrantsDialog");
    EXPECT_TRUE(Loop().IsGamePaused());

    Tap("continueButton");
    Play(1);
    EXPECT_EQ(OpenDialog(), "");
    EXPECT_FALSE(Loop().IsGamePaused());
    EXPECT_EQ(cheerSize(), 0) << "it was read before the card came";

    // Back to the same wave: winning it again grants nothing.
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Play(1.6);
    PressBack();  // the offer of a weaker boss
    EXPECT_EQ(player->Record().cur_wave_index(), 1);
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Play(1);
    EXPECT_EQ(OpenDialog(), "");
    EXPECT_FALSE(Loop().IsGamePaused());
    EXPECT_EQ(cheerSize(), 1);
    EXPECT_EQ(Read("waveCheer"), "wave_won_before_boss");
}

TEST_F(GameSceneTest, StartsTheWaveThatWaitsForThePlayer) {
    schema::StageComponent& stage = *content->Components(KnownETs::FirstStageEtid).mutable_stage();
    while (stage.waves_size() < 7) *stage.add_waves() = stage.waves(0);
    player->Record().set_cur_wave_index(6);
    GameScene& scene = LoadScene();
    EXPECT_FALSE(scene.property("isWaveContinueShown").toBool());
    Play(4);
    EXPECT_TRUE(scene.property("isWaveContinueShown").toBool());
    EXPECT_EQ(Loop().State()->waveState, WaveState::PendingPlayerInput);

    Tap("waveContinueButton");
    Play(0.1);

    EXPECT_FALSE(scene.property("isWaveContinueShown").toBool());
    EXPECT_EQ(Loop().State()->waveState, WaveState::Active);
}

TEST_F(GameSceneTest, LeadsFromTheLastWaveToTheNextStage) {
    player->Record().set_cur_wave_index(2);
    GameScene& scene = LoadScene();

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Play(2);
    Tap("continueButton");  // the last wave's grant
    Play(0.5);
    ASSERT_EQ(OpenDialog(), "StageCompleteDialog");
    Tap("nextStageButton");
    Play(0.1);

    EXPECT_EQ(OpenDialog(), "");
    EXPECT_FALSE(Loop().IsGamePaused());
    EXPECT_EQ(player->Record().cur_stage_etid(), SampleContent::SecondStage);
    EXPECT_EQ(scene.findChild<WaveBar*>()->Segments().front()->property("waveNumber"), 4);
}

TEST_F(GameSceneTest, OffersTheBossThatWasLostAgain) {
    player->Record().set_cur_wave_index(2);
    player->Record().set_last_completed_wave_index(1);
    GameScene& scene = LoadScene();
    const WaveBarSegment& boss = *scene.findChild<WaveBar*>()->Segments().back();
    EXPECT_FALSE(boss.property("canReplay").toBool());

    PlayerCommand::Enqueue(WaveLostCommand::Create());
    EXPECT_EQ(player->Record().cur_wave_index(), 1);
    EXPECT_TRUE(boss.property("canReplay").toBool());
    scene.OnReplayBoss();

    EXPECT_EQ(player->Record().cur_wave_index(), 2);
    EXPECT_FALSE(boss.property("canReplay").toBool());
}
