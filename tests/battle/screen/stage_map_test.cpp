/*
 * Covers the way between stages: the map and the list of stages behind it, and the offer of the
 * next stage after a stage's last wave. Wave numbers run on across stages, so a stage's first wave
 * is the previous stage's end plus one, while the index in the record starts at 0 in each stage.
 * The tests win by enqueuing WaveCompleteCommand instead of fighting, and restart the game where
 * the offer or the position has to survive in the save.
 */
#include "battle/screen/hud_test.h"
#include "commands/battle/stage_commands.h"
#include "commands/battle/wave_commands.h"
#include "runtime/texts/loc.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

using StageMapTest = HudTest;

TEST_F(StageMapTest, LeadsToAStageThatThePlayerHasReached) {
    Given([](Player& player) {
        player.ProgressWaves(EndOf(player, "e_mirefen") + 3);
        for (const char* stage : {"e_hollow_path", "e_mirefen"})
            (*player.Record().mutable_completed_stages())[Etid(player, stage)] = true;
    });
    // Leaves the list of stages open. It starts from the battle with the map closed.
    const auto travel = [&] {
        Tap("mapButton");
        Step(0.4);
        Tap("worldButton");
        WaitFor("stages");
    };
    Tap("mapButton");
    EXPECT_TRUE(IsPaused());
    const int wave = ActivePlayer().CurWaveNumber();
    EXPECT_EQ(Read("mapWaveText"), Text("Wave ", wave));
    Picture("Map");
    PressBack();
    EXPECT_EQ(TopDialog(), "") << "the back key closes the map before it asks whether to quit";
    EXPECT_FALSE(IsPaused());
    Step(0.4);

    travel();
    // Mirefen's last wave E leaves the player at E + 3 here. Amber Orchard begins at E + 1, which
    // is wave - 2, and winning E + 2 brings the player back to E + 3.
    EXPECT_EQ(Read("note"),
              Text("You are at wave ", wave, ". If you leave, Amber Orchard starts again at wave ", wave - 2,
                   ". After wave ", wave - 1, ", you are back here."));
    Picture("World");
    EXPECT_EQ(CountRows("stages"), std::ranges::distance(ActivePlayer().Stages()));
    // Rows follow the order of the stages: Hollow Path, Mirefen, Amber Orchard, then the first one
    // that the player hasn't reached.
    EXPECT_FALSE(Row("stages", 3)->isEnabled());
    PressBack();
    WaitFor("mapButton");
    // Looking at the list and going back costs no progress.
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), wave);

    travel();
    Tap(RowWith("stages", "Mirefen"));
    WaitFor("mapButton");
    Step(1);
    EXPECT_EQ(TopDialog(), "") << "whoever chose a stage may play it";
    const int mirefensFirst = EndOf("e_hollow_path") + 1;
    EXPECT_TRUE(Shows(Text("Wave ", mirefensFirst), Scene().property("waveBar").value<QQuickItem*>()));
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), mirefensFirst);
    EXPECT_FALSE(IsPaused());
    // The running simulation has to change its stage along with the record.
    EXPECT_EQ(State().ActivePlayerInfo().stage, ActivePlayer().CurStage());

    travel();
    EXPECT_TRUE(Row("stages", 2)->isEnabled()) << "the way back is open";
}

TEST_F(StageMapTest, OpensWhereThePlayerIs) {
    // Far enough that the current stage and the first one don't fit into the same view. Not seeing
    // Hollow Path shows that the view has moved to the player.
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
    // Closes whatever other dialogs come first. The offer is looked for before Back is pressed, so
    // the offer itself is never sent away.
    void WaitForTheOffer() {
        WaitUntil([&] {
            if (IsOnScreen("nextStageButton")) return true;
            if (!TopDialog().empty()) PressBack();
            return false;
        });
    }
    void GoOnAfterTapping(const char* button) {
        Given([](Player& player) { player.ProgressWaves(EndOf(player, "e_mirefen")); });
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
        // Tapped right after the win, before the offer can be up, so that the opened panel or
        // scene is in its way.
        Tap(button);
        Step(1.5);
        WaitForTheOffer();
        Tap("nextStageButton");
        // The stage may be entered from another scene, so an empty dialog stack isn't enough:
        // loading has to be over too.
        WaitUntil([&] { return TopDialog().empty() && !ServiceLocator::UI->IsLoadingScene(); });
        EXPECT_EQ(ActivePlayer().CurWaveNumber(), EndOf("e_mirefen") + 1);
    }
};

TEST_F(NextStageTest, IsTheOnlyWayOnAfterTheFirstWin) {
    for (const char* stage : {"e_hollow_path", "e_mirefen"}) {  // before there is a map, and after
        SCOPED_TRACE(stage);
        Given([&](Player& player) { player.ProgressWaves(EndOf(player, stage)); });
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
        WaitForTheOffer();
        EXPECT_FALSE(IsOnScreen("closeButton"));
        // With no close button, the back key mustn't be a way out either.
        PressBack();
        Step(0.5);
        EXPECT_EQ(TopDialog(), "StageCompleteDialog");

        // The offer has to come back from the save, or a restart would get round it.
        Restart();
        WaitForTheOffer();
        Tap("nextStageButton");
        WaitUntil([&] { return TopDialog().empty(); });
        EXPECT_EQ(ActivePlayer().CurWaveNumber(), EndOf(stage) + 1);
    }
}

// The save of a game that didn't note who had come back, or one whose next stage a release has taken away.
TEST_F(NextStageTest, HoldsNobodyWhoHasGoneOnOrCannot) {
    // The second value is the last completed wave's index, and -1 means none. The current index is
    // 3, so in no case was the wave just before it, index 2, the last one won. A completed stage
    // alone must not bring up the offer.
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
    Given([](Player& player) { player.ProgressWaves(EndOf(player, "e_mirefen") + 3); });
    PlayerCommand::Enqueue(SetStageCommand::Create(Etid(ActivePlayer(), "e_mirefen")));
    const int hollowPathsEnd = EndOf("e_hollow_path");
    // Puts the player on the stage's last wave. The index counts from 0 within the stage: if it
    // ran from wave 11 to 20, this would be 20 - 10 - 1 = 9.
    ActivePlayer().Record().set_cur_wave_index(EndOf("e_mirefen") - hollowPathsEnd - 1);
    Restart();
    QQuickItem* bar = Scene().property("waveBar").value<QQuickItem*>();
    EXPECT_EQ(TopDialog(), "");

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    WaitForTheOffer();
    EXPECT_EQ(bar->property("curBarIndex"), 4) << "still the beaten boss";
    EXPECT_EQ(bar->property("progress"), 1);
    Tap("closeButton");
    Step(0.5);
    // Declining starts the same stage over at its first wave.
    EXPECT_TRUE(Shows(Text("Wave ", hollowPathsEnd + 1), bar));

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Step(1);
    // An ordinary win inside the stage makes no new offer.
    EXPECT_EQ(TopDialog(), "");
    EXPECT_TRUE(Shows(Text("Wave ", hollowPathsEnd + 2), bar));
}

TEST_F(NextStageTest, DoesNotRunBehindAPanel) {
    GoOnAfterTapping("towerMenuButton");
    // The open menu has to give way, or the next stage would run paused behind it.
    EXPECT_FALSE(Scene().property("towerMenu").value<QObject*>()->property("isOpen").toBool());
    EXPECT_FALSE(IsPaused());
}

TEST_F(NextStageTest, DoesNotRunBehindTheVillage) {
    GoOnAfterTapping("villageButton");
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("GameScene"));
    EXPECT_FALSE(IsPaused());
}

}
