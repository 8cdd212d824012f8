/*
 * Checks in which order the UI manager shows and closes dialogs, how it gets past those that fail,
 * and what the back key does. Show opens a dialog whose callbacks write into the call list of the
 * battle view, so that one list holds dialogs and battle calls in their true order. Tests close
 * dialogs with OnEscapePressed and compare that list through Events.
 */
#include "ui/ui_manager.h"

#include "battle/screen/battle_screen_test.h"
#include "ui/dialogs/alert_dialog.h"

using namespace Zedoza::Game;

namespace {

class UIManagerTest : public BattleScreenTest {
protected:
    UIManagerTest() {
        // Drops what the set-up of the battle has written so far.
        events.clear();
        ui.OnDialogsSettled = [this] { events.push_back("settled"); };
    }

    void Show(const char* name, int layer = BaseDialogParams::TopLayer,
              const char* asset = "UI/Dialogs/AlertDialog") {
        // Both lambdas copy what they use, because the callbacks run after Show has returned.
        const auto note = [=, this](const char* event) {
            return [=, this] { events.push_back(std::string(name) + event); };
        };
        ui.ShowDialog({.AssetName = asset,
                       .DialogLayer = layer,
                       .OnShown = note(" shown"),
                       .OnClosed = note(" closed")});
    }

    std::vector<std::string> Events() {
        // Takes the pauses out of the shared list itself, so a later look at `events` lacks them
        // too. OnResumed stays.
        std::erase(events, "OnPaused");
        return events;
    }

    UIManager& ui = *ServiceLocator::UI;
    std::vector<std::string>& events = view.calls;  // among the pauses of the battle
};

}

TEST_F(UIManagerTest, ADialogOfALayerWaitsUntilNothingIsOpenAboveIt) {
    Show("first");
    Show("second");
    Show("waiting", 0);
    Show("last", 0);
    // Closes "second", "first", "waiting" and "last" in turn. The first "settled" comes while
    // "first" is still open, and the battle resumes only once, after the last one.
    for (int closed = 0; closed < 4; ++closed) ui.OnEscapePressed();

    EXPECT_EQ(Events(), (std::vector<std::string>{"first shown", "second shown", "second closed", "settled",
                                                  "first closed", "waiting shown", "waiting closed",
                                                  "last shown", "last closed", "settled", "OnResumed"}));
    EXPECT_FALSE(ui.IsDialogOpen());
}

TEST_F(UIManagerTest, ADialogThatCannotBeMadeCountsAsClosed) {
    ExpectError("NoSuchDialog");
    Show("open");
    Show("missing", 0, "UI/Dialogs/NoSuchDialog");
    Show("next", 0);
    ui.OnEscapePressed();
    // "missing" is closed without ever being shown, and "next" still gets its turn.
    EXPECT_EQ(Events(),
              (std::vector<std::string>{"open shown", "open closed", "missing closed", "next shown"}));

    ui.OnEscapePressed();
    EXPECT_EQ(events.back(), "OnResumed");
}

TEST_F(UIManagerTest, ADialogThatFailsToShowHoldsUpNeitherTheOthersNorTheBattle) {
    ExpectError("no such reward");
    Show("open");
    // Here the asset exists, but setting it up throws. It has no callbacks, so it leaves no trace
    // in the list.
    ui.ShowDialog({.AssetName = "UI/Dialogs/AlertDialog", .DialogLayer = 0, .SetUp = [](BaseDialog&) {
                       throw std::runtime_error("no such reward");
                   }});
    Show("next", 0);
    ui.OnEscapePressed();
    ui.OnEscapePressed();
    EXPECT_EQ(Events(), (std::vector<std::string>{"open shown", "open closed", "next shown", "next closed",
                                                  "settled", "OnResumed"}));
}

TEST_F(UIManagerTest, TheBackKeyAsksBeforeItQuits) {
    bool isTutorialRunning = true;
    // Captured by reference, so changing the variable below is enough to let the key through.
    ui.IsBackKeyIgnored = [&] { return isTutorialRunning; };
    ui.OnEscapePressed();
    EXPECT_FALSE(ui.IsDialogOpen());

    isTutorialRunning = false;
    ui.OnEscapePressed();
    EXPECT_TRUE(ui.IsDialogOpen());
    Step(0.5);
    Tap("cancelButton");
    EXPECT_FALSE(ui.IsDialogOpen());
}

TEST_F(UIManagerTest, TellsWhichPopupOpened) {
    std::string opened;
    const auto subscription = ServiceLocator::ViewEvents->OnAnyEvent.Subscribe(
        [&](const schema::ViewEvent& event) { opened = event.popup_opened().popup_name(); });
    Show("alert");
    Step();
    EXPECT_EQ(opened, "AlertDialog");
}
