import QtQuick
import UI.Hud
import UI.Kit
import UI.Widgets
import Zedoza.Game

HomeScene {
    id: scene

    Rectangle {
        anchors.fill: parent
        color: Theme.night
    }
    DesignFrame {
        Picture {
            anchors.centerIn: parent
            width: 2202
            height: 3248
            art: "Village/Ground"
        }
        Fireflies { anchors { fill: parent; topMargin: 800; bottomMargin: 300 } }

        House { name: "Team"; doorstep: Qt.point(621, 1050); sign: Qt.point(0, 10) }
        House { name: "League"; doorstep: Qt.point(240, 1440); sign: Qt.point(220, -90) }
        House { name: "Leaderboard"; doorstep: Qt.point(1000, 1430); sign: Qt.point(-200, -80) }
        House { name: "Shop"; doorstep: Qt.point(240, 1870); sign: Qt.point(210, -90) }
        House { name: "Achievements"; doorstep: Qt.point(1000, 1870); sign: Qt.point(-200, -110) }
        House { name: "Decoration"; doorstep: Qt.point(240, 2290); sign: Qt.point(220, -70) }
        House { name: "Events"; doorstep: Qt.point(980, 2260); sign: Qt.point(-50, -30); capacity: 3 }

        TextButton {
            objectName: "battleButton"
            anchors.horizontalCenter: parent.horizontalCenter
            y: 2460
            width: 520
            height: 170
            art: "Icons/Wave"
            text: Loc.alize("village_to_battle")
            eventButtonID: "to_battle"
            onClicked: scene.OnBattleClicked()
        }
    }
    HudFrame {
        Purse { y: 70 }
        IconButton {
            objectName: "settingsButton"
            anchors.right: parent.right
            y: 40
            art: "Icons/Settings"
            eventButtonID: "settings"
            onClicked: scene.OnSettingsClicked()
        }
        HudPlace { y: 210; folder: "UI/Hud/Village/Profile" }
        HudPlace { y: 210; anchors.right: parent.right; folder: "UI/Hud/Village/Wallet" }
        HudPlace { y: 400; folder: "UI/Hud/Village/Gifts"; capacity: 4; isColumn: true }
        HudPlace { y: 400; anchors.right: parent.right; folder: "UI/Hud/Village/Offers"; capacity: 3; isColumn: true }
    }
}
