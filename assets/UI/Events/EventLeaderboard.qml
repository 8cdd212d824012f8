import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import Zedoza.Game

EventLeaderboardView {
    id: view

    Layout.fillWidth: true
    Layout.fillHeight: true
    implicitHeight: list.implicitHeight

    StandingsList {
        id: list
        anchors { fill: parent; rightMargin: -Theme.gap }
        model: view.rows
        isLoading: view.isLoading
        emptyText: view.emptyText
    }
}
