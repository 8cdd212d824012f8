import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

TeamEventView {
    id: view

    tabContainer: tabs

    ColumnLayout {
        anchors.fill: parent
        visible: view.phase === "event"
        spacing: Theme.gap

        RowLayout {
            spacing: Theme.gap

            Icon { asset: view.icon; size: 170 }
            ColumnLayout {
                LineLabel { text: view.name; display: true; size: Theme.headingSize }
                LineLabel { objectName: "eventTime"; text: Loc.alize("event_ends_in", { time: view.timer }); color: Theme.inkSoft }
            }
        }
        TabBar {
            id: tabs
            initsItself: false

            Tab { tabName: "players"; label: Loc.alize("team_event_players"); contents: players }
            Tab { tabName: "teams"; visible: view.hasInterTeamTab; label: Loc.alize("team_event_teams"); contents: teams }
        }
        EventLeaderboard { id: players }
        EventLeaderboard { id: teams; ofTeams: true }
    }
    ColumnLayout {
        anchors.centerIn: parent
        width: parent.width - 2 * Theme.margin
        visible: view.phase !== "event"
        spacing: Theme.gap

        Picture { art: "Hud/Events_Large"; size: 320 }
        Heading { visible: view.phase === "soon_event"; text: view.name }
        LabelFace {
            objectName: "eventWait"
            text: view.phase === "soon_event" ? Loc.alize("event_starts_in", { time: view.timer }) : Loc.alize("team_event_none")
        }
    }
}
