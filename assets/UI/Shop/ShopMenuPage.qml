import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards
import UI.Widgets
import Zedoza.Game

ShopMenu {
    property alias closes: page.closes

    objectName: "shopMenu"
    container: shelves

    PageFrame {
        id: page
        title: Loc.alize("hud_shop")
        corner: ResourceAmount { objectName: "shopGems"; art: "Icons/Gem"; resourceEtid: Template.Gems }

        ColumnLayout { id: shelves; spacing: Theme.margin }
    }
}
