import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import Zedoza.Game

ChestLayoutItem {
    id: item

    width: Math.floor(((parent?.width ?? 0) - 2 * Theme.smallGap) / 3)
    height: 625

    ItemTile {
        view: item
        tone: Theme.moss
        hasDetails: true
        caption: !item.timerText || item.price.kind === "free" ? "" : Loc.alize(Loc.Shop, "chest_free_in", { time: item.price.kind ? item.timerText : "" }).trim()
        waitText: item.timerText
        onDetailsWanted: item.ShowChestInfoDialog()

        Note { text: item.cardsText || Loc.alize(Loc.Shop, "chest_for_video") }
        RowLayout {
            Layout.alignment: Qt.AlignCenter
            visible: item.guaranteedText
            spacing: Theme.line

            Icon { asset: item.guaranteedRarity && "UI/Icons/RarityBadges/" + item.guaranteedRarity; size: 44 }
            ValueLabel { text: item.guaranteedText; size: Theme.captionSize }
        }
    }
}
