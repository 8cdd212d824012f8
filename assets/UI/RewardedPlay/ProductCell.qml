import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// A RewardedAppCashOutProductView: one way to be paid.
ListRow {
    id: cell

    required property string productName
    required property string minUsdLabel
    required property bool isWithinReach
    required property string art
    required property string logoUrl

    Item {
        implicitWidth: logo.visible ? 240 : implicitHeight
        implicitHeight: 168
        opacity: cell.isWithinReach ? 1 : 0.5

        Picture { anchors.fill: parent; visible: !logo.visible; art: cell.art }
        WebPicture { id: logo; anchors.fill: parent; visible: isLoaded && cell.logoUrl; url: cell.logoUrl }
    }
    ColumnLayout {
        spacing: 0

        LabelFace { text: cell.productName; horizontalAlignment: Text.AlignLeft }
        Note { text: cell.minUsdLabel; horizontalAlignment: Text.AlignLeft }
    }
    // A tap anywhere on the row chooses it.
    ButtonFace { visible: cell.isWithinReach; text: Loc.alize("cashout_pick"); pressed: cell.pressed }
    Picture { visible: !cell.isWithinReach; art: "Icons/Lock"; size: 80 }
}
