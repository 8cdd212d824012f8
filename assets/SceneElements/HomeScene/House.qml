import QtQuick
import UI.Hud
import UI.Kit

// A feature's house: dark until its button stands before it. From then on a tap on the house does as well.
Item {
    id: house

    required property string name  // of its pictures, and of its folder of buttons
    required property point doorstep
    required property point sign   // the top of its buttons, from the doorstep
    property alias capacity: place.capacity

    readonly property bool isLit: place.width > 0

    objectName: "house" + name
    x: doorstep.x - width / 2
    y: doorstep.y - 400
    width: 440
    height: 440

    Picture {
        anchors.fill: parent
        art: "Village/" + house.name + (house.isLit ? "_Lit" : "")
    }
    MouseArea {
        anchors { fill: parent; margins: Theme.margin }
        onClicked: place.Click()
    }
    HudPlace {
        id: place
        x: house.width / 2 + house.sign.x - width / 2
        y: 400 + house.sign.y
        folder: "UI/Hud/Village/" + house.name
    }
}
