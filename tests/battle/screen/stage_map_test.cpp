#include "battle/screen/hud_test.h"
#include "commands/battle/stage_commands.h"
#include "commands/battle/wave_commands.h"
#include "player/stage_chain.h"
#include "runtime/texts/loc.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

using StageMapTest = HudTest;

TEST_F(StageMapTest, LeadsToAStageThatThePlayerHasReached) {
    Given([](Player& player) {
        player.ProgressWaves(38);
        for (const char* stage : {"e_hollow_path", "e_mirefen"})
            (*player.Record().mutable_completed_stages())[Etid(player, stage)] = true;
    });
    const auto travel = [&] {
        Tap("mapButton");
        Step(0.4);
        Tap("worldButton");
        WaitFor("stages");
    };
    Tap("mapButton");
    EXPECT_TRUE(IsPaused());
    EXPECT_EQ(Read("mapWaveText"), "Wave 38");
    Picture("Map");
    PressBack();
    EXPECT_EQ(TopDialog(), "") << "the back key closes the map before it asks whether to quit";
    EXPECT_FALSE(IsPaused());
    Step(0.4);

    travel();
    EXPECT_EQ(
        Read("note"),
        "You are at wave 38. If you leave, Amber Orchard starts again at wave 36. After wave 37, you are "
        "back here.");
    Picture("World");
    EXPECT_EQ(CountRows("stages"), std::ranges::distance(ActivePlayer().Stages()));
    EXPECT_FALSE(Row("stages", 3)->isEnabled());
    PressBack();
    WaitFor("mapButton");
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 38);

    travel();
    Tap(RowWith("stages", "Mirefen"));
    WaitFor("mapButton");
    Step(1);
    EXPECT_EQ(TopDialog(), "") << "whoever chose a stage may play it";
    EXPECT_TRUE(Shows("Wave 11", Scene().property("waveBar").value<QQuickItem*>()));
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 11);
    EXPECT_FALSE(IsPaused());
    EXPECT_EQ(State().ActivePlayerInfo().stage, ActivePlayer().CurStage());

    travel();
    EXPECT_TRUE(Row("stages", 2)->isEnabled()) << "the way back is open";
}

TEST_F(StageMapTest, OpensWhereThePlayerIs) {
    Given([](Player& player) { player.ProgressWaves(400); });
    const std::string here =
        Loc::alize(ActivePlayer().GetEntityTemplateName(ActivePlayer().Record().cur_stage_etid()));
    Tap("mapButton");
    Step(0.4);
    EXPECT_TRUE(Shows(here));
    EXPECT_FALSE(Shows("Hollow Path"));
    Tap("worldButton");
    WaitFor("stages");
    Step(0.4);
    EXPECT_TRUE(Shows(here));
    EXPECT_FALSE(Shows("Hollow Path"));
}

// The player's finger is quicker than the dialogs that follow a stage's last wave.
class NextStageTest : public HudTest {
protected:
    void WaitForTheOffer() {
        WaitUntil([&] {
            if (IsOnScreen("nextStageButton")) return true;
            if (!TopDialog().empty()) PressBack();
            return false;
        });
    }
    void GoOnAfterTapping(const char* button) {
        Given([](Player& player) { player.ProgressWaves(35); });
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
        Tap(button);
        Step(1.5);
        WaitForTheOffer();
        Tap("nextStageButton");
        WaitUntil([&] { return TopDialog().empty() && !ServiceLocator::UI->IsLoadingScene(); });
        EXPECT_EQ(ActivePlayer().CurWaveNumber(), 36);
    }
};

TEST_F(NextStageTest, IsTheOnlyWayOnAfterTheFirstWin) {
    for (const int stageEnd : {10, 35}) {  // before there is a map, and after
        SCOPED_TRACE(stageEnd);
        Given([&](Player& player) { player.ProgressWaves(stageEnd); });
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
        WaitForTheOffer();
        EXPECT_FALSE(IsOnScreen("closeButton"));
        PressBack();
        Step(0.5);
        EXPECT_EQ(TopDialog(), "StageCompleteDialog");

        Restart();
        WaitForTheOffer();
        Tap("nextStageButton");
        WaitUntil([&] { return TopDialog().empty(); });
        EXPECT_EQ(ActivePlayer().CurWaveNumber(), stageEnd + 1);
    }
}

// The save of a game that didn't note who had come back, or one whose next stage a release has taken away.
TEST_F(NextStageTest, HoldsNobodyWhoHasGoneOnOrCannot) {
    for (const auto& [stage, lastWon] :
         {std::pair("e_mirefen", 1), {"e_mirefen", -1}, {"e_gorvins_deep", -1}}) {
        SCOPED_TRACE(stage);
        Given([&](Player& player) {
            player.ProgressWaves(70);
            schema::Player& record = player.Record();
            record.set_cur_stage_etid(Etid(player, stage));
            record.set_cur_wave_index(3);
            record.set_last_completed_wave_index(lastWon);
            (*record.mutable_completed_stages())[record.cur_stage_etid()] = true;
        });
        Step(0.5);
        EXPECT_EQ(TopDialog(), "");
    }
}

TEST_F(NextStageTest, MayBeDeclinedByWhoeverCameBackByTheMap) {
    Given([](Player& player) { player.ProgressWaves(38); });
    PlayerCommand::Enqueue(SetStageCommand::Create(Etid(ActivePlayer(), "e_mirefen")));
    ActivePlayer().Record().set_cur_wave_index(24);
    Restart();
    QQuickItem* bar = Scene().property("waveBar").value<QQuickItem*>();
    EXPECT_EQ(TopDialog(), "");

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    WaitForTheOffer();
    EXPECT_EQ(bar->property("curBarIndex"), 4) << "still the beaten boss";
    EXPECT_EQ(bar->property("progress"), 1);
    Tap("closeButton");
    Step(0.5);
    EXPECT_TRUE(Shows("Wave 11", bar));

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Step(1);
    EXPECT_EQ(TopDialog(), "");
    EXPECT_TRUE(Shows("Wave 12", bar));
}

TEST_F(NextStageTest, DoesNotRunBehindAPanel) {
    GoOnAfterTapping("towerMenuButton");
    EXPECT_FALSE(Scene().property("towerMenu").value<QObject*>()->property("isOpen").toBool());
    EXPECT_FALSE(IsPaused());
}

TEST_F(NextStageTest, DoesNotRunBehindTheVillage) {
    GoOnAfterTapping("villageButton");
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("GameScene"));
    EXPECT_FALSE(IsPaused());
}

}
