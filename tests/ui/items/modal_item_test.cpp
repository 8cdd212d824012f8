#include "ui/items/modal_item.h"

#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;

using ModalItems = ScreenTest;

TEST_F(ModalItems, TakeTheFingerFromTheButtonThatTheyCover) {
    const auto isConfirmed = ConfirmDialog::Display(ConfirmDisposition::Neutral, "Sure?", "Quite?");
    Step(0.6);
    const QPoint button = *Aim(*Find("confirmButton"));
    for (const bool isCovered : {true, false}) {
        SendTouch(Touch::Press, button);
        if (isCovered) AlertDialog::Display("By the way", "Something has come up.");
        Step();
        SendTouch(Touch::Release, button);
        Step();
        EXPECT_EQ(isConfirmed.isReady(), !isCovered);
        if (isCovered) PressBack();
        Step(0.6);
    }
}

TEST_F(ModalItems, TakeNoTouchThatWasMeantForWhatLayThereBefore) {
    AlertDialog::Display("Well done", "Here is your prize.");
    Step();
    const QPoint button = *Aim(*Find("okButton"));
    for (const double seconds : {0.0, 0.2, 0.2, 0.2}) {
        EXPECT_EQ(TopDialog(), "AlertDialog");
        Step(seconds);
        SendTouch(Touch::HastyPress, button);
        SendTouch(Touch::Release, button);
    }
    EXPECT_EQ(TopDialog(), "");
}
