import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Rewards

FlyUp {
    id: flyUp

    ColumnLayout {
        LabelFace {
            objectName: "flyUpText"
            Layout.maximumWidth: 1000
            text: flyUp.text
            lit: true
            size: Theme.headingSize
        }
    }
}
