import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import Zedoza.Game

ChestLayoutItem {
    id: item

    width: Math.floor(((parent?.width ?? 0) - 2 * Theme.smallGap) / 3)
    height: 660

    ItemTile {
        view: item
        tone: Theme.moss
        hasDetails: true
        buttonHeight: 180
        caption: !item.timerText || item.price.kind === "free" ? "" : Loc.alize(Loc.Shop, "chest_free_in", { time: item.price.kind ? item.timerText : "" }).trim()
        waitText: item.timerText
        onDetailsWanted: item.ShowChestInfoDialog()

        LineLabel {
            text: item.cardsText || Loc.alize(Loc.Shop, "chest_for_video")
            horizontalAlignment: Text.AlignHCenter
            color: Theme.inkSoft
            size: Theme.captionSize
        }
        RowLayout {
            Layout.alignment: Qt.AlignCenter
            visible: item.guaranteedText
            spacing: Theme.line

            Icon { asset: item.guaranteedRarity && "UI/Icons/RarityBadges/" + item.guaranteedRarity; size: 44 }
            ValueLabel { text: item.guaranteedText; size: Theme.captionSize }
        }
    }
}
