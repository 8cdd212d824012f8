import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

EnemyTestDialog {
    id: dialog

    component Pen: Rectangle {
        property alias name: label.text
        property alias heading: enemy.heading

        Layout.fillWidth: true
        implicitHeight: 460
        radius: Theme.radius
        color: Theme.well

        EnemyPreview {
            id: enemy
            objectName: "enemy" + label.text
            anchors.centerIn: parent
            enemyEtid: dialog.enemyEtid
            healthColor: Theme.go[1]
        }
        Note {
            id: label
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.gap }
            lit: true
        }
    }

    DialogCard {
        title: "Test Enemies"
        closes: dialog

        Stepper {
            text: dialog.enemyNameText
            onPrevious: dialog.OnPreviousEnemyClicked()
            onNext: dialog.OnNextEnemyClicked()
        }
        Icon { Layout.alignment: Qt.AlignCenter; asset: dialog.waveIcon; size: 160 }
        GridLayout {
            columns: 2
            rowSpacing: Theme.gap
            columnSpacing: Theme.gap

            Pen { name: "Up"; heading: Qt.point(0, 1) }
            Pen { name: "Down"; heading: Qt.point(0, -1) }
            Pen { name: "Left"; heading: Qt.point(-1, 0) }
            Pen { name: "Right"; heading: Qt.point(1, 0) }
        }
    }
}
