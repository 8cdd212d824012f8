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

        corner: IconButton { objectName: "refreshButton"; art: "Hud/BoosterAutoMerge"; tone: Theme.wood; onClicked: page.RefreshNow() }

        OffersPage { id: page; Layout.fillWidth: true; Layout.fillHeight: true; implicitHeight: 1200 }

    }
}
