import QtQuick
import UI.Kit
import UI.Shop
import UI.Widgets
import Zedoza.Game

ChestInfoDialog {
    id: dialog

    DialogCard {
        title: dialog.chestName
        closes: dialog

        Hero {
            asset: dialog.chestIcon
            size: 380
            tone: dialog.frame === "gold" ? Theme.gold : dialog.frame === "platinum" ? Theme.calm : Theme.dusk
        }
        RewardRow { objectName: "contents"; rewards: dialog.contents; tileSize: 300; amountSize: Theme.textSize }
        Heading { visible: dialog.guaranteed.length; text: Loc.alize(Loc.Shop, "chest_guaranteed") }
        RewardRow { objectName: "guaranteed"; visible: rewards.length; rewards: dialog.guaranteed; tileSize: 300; amountSize: Theme.textSize }
    }
}
