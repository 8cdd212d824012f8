import QtQuick
import UI.Kit
import UI.Rewards

FlyUp {
    id: flyUp

    LabelFace {
        objectName: "flyUpText"
        width: Math.min(implicitWidth, 1000)
        text: flyUp.text
        lit: true
        size: Theme.headingSize
    }
}
