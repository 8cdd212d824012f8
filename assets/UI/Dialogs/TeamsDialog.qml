import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Teams
import UI.Widgets
import Zedoza.Game
import "../Events"

TeamDialog {
    id: dialog

    tabButtons: tabs
    teamChat: chat
    coinDooberTarget: coinIcon
    onCoinReceived: pulse.restart()

    PageFrame {
        title: dialog.hasTeam ? dialog.teamName : Loc.alize("guild_home_header")
        closes: dialog

        corner: GameButton {
            objectName: "teamCoins"
            implicitWidth: coins.width
            implicitHeight: Theme.finger
            onClicked: dialog.OnCoinsClick()

            AmountFace {
                id: coins
                anchors.verticalCenter: parent.verticalCenter
                art: "Icons/Coin"
                amount: dialog.coinCount

                Item { id: coinIcon; width: height; height: parent.height }
            }
        }

        header: TabBar {
            id: tabs
            initsItself: false

            Tab { tabName: "ChatTab"; objectName: "ChatTab"; visible: dialog.hasChat; label: Loc.alize("guild_tab_chat"); contents: chat }
            Tab { tabName: "MyTeam"; label: Loc.alize("guild_tab_team"); contents: roster }
            Tab { tabName: "Event"; visible: dialog.hasEvents; label: Loc.alize("guild_tab_event"); contents: teamEvent }
            Tab { tabName: "Search"; label: Loc.alize("guild_tab_search"); contents: search }
            Tab {
                tabName: "Requests"
                visible: dialog.isOfficer
                label: Loc.alize("guild_tab_requests")
                contents: requests

                Badge { objectName: "requestsBadge"; count: dialog.pendingRequests }
            }
        }

        Item {
            Layout.fillWidth: true
            Layout.fillHeight: true
            implicitHeight: 3 * Theme.finger

            ChatPage {
                id: chat
                anchors.fill: parent
                onCoinsChanged: dialog.SyncCoinsNow()
                onCoinWon: (origin, index) => dialog.OnCoinWon(origin, index)
            }
            RosterPage { id: roster; anchors.fill: parent; home: dialog }
            TeamEventTab { id: teamEvent; anchors.fill: parent }
            SearchPage { id: search; anchors.fill: parent; home: dialog }
            RequestsPage { id: requests; anchors.fill: parent }
        }
    }
    SequentialAnimation {
        id: pulse
        NumberAnimation { target: coins; property: "scale"; to: 1.2; duration: 150 }
        NumberAnimation { target: coins; property: "scale"; to: 1; duration: 100 }
    }
}
