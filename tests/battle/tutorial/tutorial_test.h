#pragma once

#include <QQuickItem>

#include "battle/screen/hud_test.h"
#include "commands/battle/wave_commands.h"
#include "runtime/game_state.h"
#include "simulation/state/game_loop_state.h"
#include "ui/tutorial/ux_script_manager.h"

namespace Zedoza::Game {

// The whole game with its tutorial, played by somebody who does as the hand does.
class TutorialTest : public HudTest {
protected:
    TutorialTest() { PlaysTutorials = true; }

    // The lesson's short name, "first_wave"; "" while none runs.
    static std::string Lesson() {
        const schema::EntityTemplate* script = ServiceLocator::UXScripts->ActiveScript();
        if (!script) return "";
        return GameState::Player->GetEntityTemplateName(script->entity_template_id()).substr(Prefix.size());
    }

    static void SetLearnt(Player& player, std::initializer_list<std::string> except = {}) {
        for (const schema::EntityTemplate* script : player.GetEntityTemplatesByTag(schema::UXScript))
            player.MarkUXScriptComplete(script->entity_template_id());
        for (const std::string& lesson : except)
            player.Record().mutable_flags()->erase(
                Text("UXScript_", Etid(player, std::string(Prefix) + lesson)));
    }

    // Its reward is taken, and the next wave waits or comes: the moment for a lesson.
    void WinWave() {
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
        Step(0.6);
        for (const char* button : {"continueButton", "collectButton"})
            while (Lesson().empty() && IsOnScreen(button)) Tap(button), Step(0.5);
    }

    void WaitForWords(std::string_view words) {
        WaitUntil([&] { return Read("tutorialText").find(words) != std::string::npos; });
        Step(0.4);  // what the hand points at may still be on its way
    }

    QPoint Fingertip() const { return Find("tutorialHand")->mapToScene({0, 0}).toPoint(); }

    void TapAt(QPoint point) {
        SendTouch(Touch::Press, point);
        Step();
        SendTouch(Touch::Release, point);
        Step();
    }
    void Swipe(QPoint from, QPoint way) {
        SendTouch(Touch::Press, from);
        for (int part = 1; part <= 10; ++part) Step(), SendTouch(Touch::Move, from + way * part / 10);
        SendTouch(Touch::Release, from + way);
        Step(3);  // what it has set in motion comes to rest
    }
    void TapWhereItPoints(std::string_view words) {
        WaitForWords(words);
        WaitUntil([&] { return Find("tutorialHand"); });  // a busy machine's menu may still be coming
        TapAt(Fingertip());
    }

    // From one end of the hand's way to the other, which it begins with its words.
    void DragAsItDoes(std::string_view words) {
        WaitUntil(
            [&] { return Read("tutorialText").find(words) != std::string::npos && Find("tutorialHand"); });
        const QPoint from = Fingertip();
        Step(1);
        const QPoint to = Fingertip();
        SendTouch(Touch::Press, from);
        for (const double share : {0.02, 0.5, 1.0}) {
            Step();
            SendTouch(Touch::Move, from + (to - from) * share);
        }
        Step();
        SendTouch(Touch::Release, to);
        Step();
    }

private:
    static constexpr std::string_view Prefix = "e_ftue_v1_";
};

}
