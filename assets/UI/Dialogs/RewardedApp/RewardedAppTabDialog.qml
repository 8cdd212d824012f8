import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.RewardedPlay
import UI.Widgets
import Zedoza.Game

RewardedAppTabDialog {
    id: dialog

    content: page

    PageFrame {
        title: Loc.alize("rewarded_title")
        closes: dialog

        OffersPage { id: page; Layout.fillWidth: true; Layout.fillHeight: true; implicitHeight: 1200 }

        footer: TextButton {
            objectName: "refreshButton"
            text: Loc.alize("rewarded_refresh")
            tone: Theme.calm
            onClicked: page.RefreshNow()
        }
    }
}
