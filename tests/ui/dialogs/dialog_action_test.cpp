/*
 * Checks that a coroutine started from a dialog stops at its await once the back key has closed
 * the dialog, and runs on to its end while the dialog is still open.
 */
#include "presentation/qml/qml_type.h"
#include "runtime/tasks/screen_task.h"
#include "ui/screen_test.h"

namespace Zedoza::Game {

// Pays, and then thanks the player.
class TipJarDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static inline CompletionSource<> Payment;
    static inline int Thanks = 0;

    Q_INVOKABLE void OnTipClicked() { Tip(); }

private:
    ScreenTask Tip() {
        co_await Payment.Task();
        setObjectName("thanked");
        ++Thanks;
    }
};

static const QmlType<TipJarDialog> registered;

using DialogAction = ScreenTest;

TEST_F(DialogAction, EndsWhenTheBackKeyHasClosedItsDialog) {
    ServiceLocator::AssetManager->SetLayout("TipJar", R"(
        import Zedoza.Game
        TipJarDialog {
            id: dialog
            GameButton { objectName: "tipButton"; width: 200; height: 200; onClicked: dialog.OnTipClicked() }
        })");
    for (const bool isClosed : {true, false}) {
        // The round before has already completed this source, so each round needs a fresh one to
        // wait on.
        TipJarDialog::Payment = {};
        TipJarDialog::Thanks = 0;
        ServiceLocator::UI->ShowDialog({.AssetName = "TipJar"});
        Tap("tipButton");
        if (isClosed) PressBack();
        Step();

        TipJarDialog::Payment.SetResult();

        // Thanks grows only after the await, so 0 means that the action never ran on in the closed
        // dialog.
        EXPECT_EQ(TipJarDialog::Thanks, isClosed ? 0 : 1);
    }
}

}

#include "dialog_action_test.moc"
