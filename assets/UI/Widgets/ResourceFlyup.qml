import QtQuick
import UI.Kit
import UI.Rewards
import Zedoza.Game

FlyUp {
    id: flyUp

    Icon {
        width: 170
        height: width
        templateId: flyUp.currencyEtid
    }
    LabelFace {
        objectName: "flyUpText"
        height: 170
        text: flyUp.text
        lit: true
        wrapMode: Text.NoWrap
        size: Theme.bannerSize
    }
}
