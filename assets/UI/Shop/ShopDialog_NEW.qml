import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

ShopDialog {
    id: dialog

    tabs: tabBar
    viewContainer: shelves

    PageFrame {
        title: Loc.alize("hud_shop")
        closes: dialog
        corner: ResourceAmount { objectName: "shopGems"; art: "Icons/Gem"; resourceEtid: Template.Gems }
        header: TabBar { id: tabBar; initsItself: false }

        ColumnLayout { id: shelves }

        footer: TextButton {
            objectName: "promoCodeButton"
            visible: dialog.takesPromoCodes
            text: Loc.alize("promo_code_button")
            tone: Theme.calm
            onClicked: dialog.OnPromoCodeTapped()
        }
    }
}
