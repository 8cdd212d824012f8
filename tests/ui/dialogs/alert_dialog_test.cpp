/*
 * Opens an alert, closes it by button, by back key or by both at once, and checks that its task
 * answers a single time.
 */
#include "ui/dialogs/alert_dialog.h"

#include "ui/screen_test.h"

using namespace Zedoza::Game;

using AlertDialogTest = ScreenTest;

TEST_F(AlertDialogTest, AnswersOnceHowItWasClosed) {
    struct Case {
        const char* name;
        std::function<void()> close;
        bool answer;
    };
    const auto pressBack = [] { ServiceLocator::UI->OnEscapePressed(); };
    const auto tapButton = [this] { Tap("okButton"); };
    // Calls both handlers with no frame in between; the first one decides, so the answer is true.
    const auto pressBoth = [] {
        auto* dialog = SceneBindings::Instance()->findChild<AlertDialog*>();
        dialog->OnOkClicked();
        dialog->OnEscapePressed();
    };
    for (const Case& c : {Case{"button", tapButton, true}, Case{"back key", pressBack, false},
                          Case{"both in one frame", pressBoth, true}}) {
        SCOPED_TRACE(c.name);
        std::vector<bool> answers;
        AlertDialog::Display("Sold out", "Come back tomorrow").then([&](bool answer) {
            answers.push_back(answer);
        });
        Step(0.5);
        EXPECT_TRUE(answers.empty());

        c.close();

        // Comparing the whole list catches a missing answer as well as a second one.
        EXPECT_EQ(answers, std::vector{c.answer});
        EXPECT_FALSE(ServiceLocator::UI->IsDialogOpen());
        Step();
    }
}
