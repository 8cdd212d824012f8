import QtQuick
import UI.Kit

// A player's or a team's score beside its star.
Row {
    property alias text: label.text
    property alias size: label.size

    visible: text
    spacing: Theme.smallGap

    Picture { anchors.verticalCenter: parent.verticalCenter; art: "Icons/Star"; size: 1.3 * label.size }
    ValueLabel { id: label; objectName: "score"; anchors.verticalCenter: parent.verticalCenter }
}
