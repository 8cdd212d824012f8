import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A sum of money, large, under a picture in the lantern's light.
Item {
    id: earnings

    property alias amount: sum.text
    property alias art: picture.art
    property bool isCelebrated: false
    property real size: 320

    Layout.fillWidth: true
    implicitHeight: size + 160
    z: -1  // light and leaves pass behind the words around it

    LanternGlow { anchors.centerIn: picture; size: 2 * earnings.size }
    LeafBurst {
        anchors.centerIn: picture
        reach: 360  // below the words above it
        Component.onCompleted: if (earnings.isCelebrated) play()
    }
    Picture {
        id: picture
        anchors.horizontalCenter: parent.horizontalCenter
        art: "Hud/Wallet_Large"
        size: earnings.size

        NumberAnimation on scale { from: 0; to: 1; duration: Theme.slow; easing.type: Theme.arriving }
    }
    ValueLabel {
        id: sum
        objectName: "amount"
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        lit: true
        size: Theme.bannerSize
        color: Theme.gain
    }
}
