import QtQuick
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

PNTestDialog {
    id: dialog

    DialogCard {
        title: "Push Notifs"
        closes: dialog

        LabelFace { objectName: "debugLabel"; text: dialog.debugLabel.trim() }

        footer: [
            TextButton { objectName: "registerButton"; text: "Register"; tone: Theme.calm; onClicked: dialog.OnRegisterClicked() },
            TextButton { objectName: "testSendButton"; text: "Send three"; onClicked: dialog.OnTestSendClicked() }
        ]
    }
}
