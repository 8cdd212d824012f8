import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

OfflineCoinsDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("offline_coins_header")

        LabelFace { text: dialog.message }
        Item {
            z: -1  // its glow stays behind the words
            Layout.fillWidth: true
            implicitHeight: 300

            LanternGlow {
                anchors.centerIn: parent
                width: 760
                height: width
            }
            Row {
                anchors.centerIn: parent
                spacing: Theme.gap

                Picture {
                    width: 230
                    height: width
                    art: "Icons/Coin"
                }
                LabelFace {
                    anchors.verticalCenter: parent.verticalCenter
                    text: dialog.coins
                    lit: true
                    wrapMode: Text.NoWrap
                    size: Theme.bannerSize
                }
            }
        }

        footer: [
            TextButton {
                objectName: "collectButton"
                enabled: !dialog.isBusy
                width: 440
                height: 170
                text: Loc.alize("offline_coins_button")
                onClicked: dialog.Close()
            },
            TextButton {
                objectName: "doubleButton"
                visible: dialog.canDouble
                enabled: !dialog.isBusy
                width: 440
                height: 170
                caption: Loc.alize("offline_coins_double")
                art: "Icons/Video"
                text: dialog.doubleCoins
                tone: Theme.calm
                onClicked: dialog.OnDoubleClicked()
            }
        ]
    }
}
