/*
 * Sends touches and clicks to stacked dialogs and checks which of them count, depending on what
 * lies on top and how long it has been there. Points are worked out while a button is in view and
 * then reused, so the input hits whatever covers that place later.
 */
#include "ui/items/modal_item.h"

#include <functional>

#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;

using ModalItems = ScreenTest;

TEST_F(ModalItems, TakeTheFingerFromTheButtonThatTheyCover) {
    const auto isConfirmed = ConfirmDialog::Display(ConfirmDisposition::Neutral, "Sure?", "Quite?");
    Step(0.6);
    const QPoint button = *Aim(*Find("confirmButton"));
    const auto touch = [&](bool isDown) { SendTouch(isDown ? Touch::Press : Touch::Release, button); };
    const auto click = [&](bool isDown) {
        if (isDown) QTest::mousePress(&Window(), Qt::LeftButton, {}, button);
        else QTest::mouseRelease(&Window(), Qt::LeftButton, {}, button);
    };
    // The uncovered click must be last, since it confirms the dialog and leaves no button for
    // another round.
    for (const auto& [press, isCovered] :
         {std::pair<std::function<void(bool)>, bool>(touch, true), {click, true}, {click, false}}) {
        press(true);
        if (isCovered) AlertDialog::Display("By the way", "Something has come up.");
        Step();
        press(false);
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
    // The waits add up to 0, 0.1, 0.2 and 0.4 s. The alert must outlive the first three touches
    // and close at the fourth.
    for (const double seconds : {0.0, 0.1, 0.1, 0.2}) {
        EXPECT_EQ(TopDialog(), "AlertDialog");
        Step(seconds);
        SendTouch(Touch::HastyPress, button);
        SendTouch(Touch::Release, button);
    }
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(ModalItems, LetADoubleTapMeanOnlyWhatItsFirstHalfClosed) {
    const auto tap = [this](Touch press, QPoint place) {
        SendTouch(press, place);
        SendTouch(Touch::Release, place);
    };
    const auto isConfirmed = ConfirmDialog::Display(ConfirmDisposition::Neutral, "Sure?", "Quite?");
    // The owl's alert lies on top, so the first tap closes it and bares the lantern's.
    for (const char* prize : {"A lantern", "An owl"}) AlertDialog::Display("Well done", prize);
    const QPoint button = *Aim(*Find("okButton"));
    tap(Touch::Press, button);
    // The last tap comes 0.65 s after the first and is still ignored, because no gap between taps
    // is longer than 0.25 s.
    for (const double seconds : {0.0, 0.1, 0.1, 0.2, 0.25}) {  // or a series of taps
        Step(seconds);
        tap(Touch::HastyPress, button);
        EXPECT_TRUE(Shows("A lantern"));
    }
    Step(0.4);
    tap(Touch::Press, button);
    Step();
    EXPECT_EQ(TopDialog(), "ConfirmDialog");
    tap(Touch::HastyPress, *Aim(*Find("cancelButton")));
    EXPECT_TRUE(isConfirmed.isReady()) << "a finger that has moved on is a quick player's";
}
