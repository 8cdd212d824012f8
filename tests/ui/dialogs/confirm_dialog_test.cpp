/*
 * Checks that the confirm dialog shows red only for a warning and answers on both buttons, and
 * that the spending dialog returns its price along with the decision.
 */
#include "ui/dialogs/confirm_dialog.h"

#include "ui/dialogs/confirm_spend_dialog.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;

using ConfirmDialogTest = ScreenTest;

TEST_F(ConfirmDialogTest, OnlyAWarningIsRedAndEveryWayOutAnswers) {
    struct Case {
        ConfirmDisposition disposition;
        const char* button;
        bool isRed, answer;
    };
    for (const Case& c : {Case{ConfirmDisposition::Positive, "confirmButton", false, true},
                          Case{ConfirmDisposition::Warning, "confirmButton", true, true},
                          Case{ConfirmDisposition::Neutral, "cancelButton", false, false}}) {
        std::vector<bool> answers;
        ConfirmDialog::Display(c.disposition, "Prestige", "Begin again?").then([&](bool answer) {
            answers.push_back(answer);
        });
        Step(0.5);
        const auto* dialog = SceneBindings::Instance()->findChild<ConfirmDialog*>();
        EXPECT_EQ(dialog->property("isWarning").toBool(), c.isRed);
        // Display was given no button texts, so these are the defaults.
        EXPECT_EQ(dialog->property("confirmText"), "buttontext_ok");
        EXPECT_EQ(dialog->property("cancelText"), "buttontext_cancel");
        Tap(c.button);
        // The list must hold exactly one answer: true from the confirm button, false from cancel.
        EXPECT_EQ(answers, std::vector{c.answer});
        Step();
    }
}

TEST(ConfirmSpendDialog, AnswersThePriceWithTheDecision) {
    for (const bool isConfirmed : {true, false}) {
        ConfirmSpendDialog dialog;
        // The false says that the player cannot afford it. That must come back unchanged and must
        // not turn a confirmation into a refusal.
        dialog.Show("Buy", "A lantern", 12345, false, "Not now");
        EXPECT_EQ(dialog.property("costText"), "12,345");
        // Closing counts as declining, yet the answer still carries 12345.
        isConfirmed ? dialog.OnConfirmClicked() : dialog.Close();
        EXPECT_EQ(dialog.Answer().Cost, 12345);
        EXPECT_FALSE(dialog.Answer().CanAfford);
        EXPECT_EQ(dialog.Answer().UserConfirmed, isConfirmed);
    }
}
