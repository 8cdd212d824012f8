#pragma once

#include "play/game_test.h"

namespace Zedoza::Game {

// The game as ./play --dev starts it.
class DeveloperTest : public GameTest {
protected:
    DeveloperTest() { UseDeveloperBuild(); }

    // A button of the panel, which is opened if need be.
    void Press(std::string_view button, std::string_view args = "") {
        if (TopDialog() != "DeveloperSettingsDialog") Tap("developerButton");
        if (Read("argsInputField") != args) Type("argsInputField", args);
        Tap(button);
        Step();
    }

    void EnterNumber(std::string_view text) {
        Type("textField", text);
        Tap("submitButton");
        Step();
    }

    void WaitForRestart() {
        Step();
        WaitForBattle();
    }
};

}
