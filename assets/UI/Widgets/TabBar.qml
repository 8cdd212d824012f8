import QtQuick
import QtQuick.Layouts
import UI.Kit
import Zedoza.Game

// A row of Tabs that share its width.
TabContainer {
    default property alias tabs: row.data

    Layout.fillWidth: true
    implicitHeight: Theme.finger
    tabButtonContainer: row

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: Theme.well
        border { width: Theme.line; color: Theme.ink }
    }
    RowLayout {
        id: row
        anchors.fill: parent
        spacing: 0
    }
}
