import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

OfflineCoinsDialog {
    id: dialog

    DialogCard {
        anchors.centerIn: parent
        title: Loc.alize("offline_coins_header")

        LabelFace {
            width: parent.width
            text: dialog.message
        }
        Item {
            z: -1  // its glow stays behind the words
            width: parent.width
            height: 300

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
                    font.pixelSize: Theme.bannerSize
                }
            }
        }
        TextButton {
            objectName: "collectButton"
            anchors.horizontalCenter: parent.horizontalCenter
            text: Loc.alize("offline_coins_button")
            tone: Theme.gold
            onClicked: dialog.Close()
        }
    }
}
