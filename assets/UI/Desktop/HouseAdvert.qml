import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Plays for some seconds. Answers "clicked", "ended", and last "watched" or "skipped".
Rectangle {
    id: advert

    required property int creative
    required property bool isRewarded
    property string answer

    readonly property int seconds: 5
    readonly property var shown: creatives.current
    property real progress: 0

    objectName: "houseAdvert"
    anchors.fill: parent
    gradient: Gradient {
        GradientStop { position: 0; color: Theme.night }
        GradientStop { position: 0.5; color: advert.shown.tone[2] }
        GradientStop { position: 1; color: Theme.night }
    }

    NumberAnimation on progress { to: 1; duration: advert.seconds * 1000; onFinished: advert.answer = advert.answer || "ended" }

    HouseCreatives { id: creatives; turn: advert.creative }
    TouchShield {}

    SafeFrame {
        RowLayout {
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.margin }
            spacing: Theme.margin

            ValueLabel { text: Loc.alize("house_ad_label"); lit: true }
            ProgressBar {
                objectName: "adProgress"
                value: Math.floor(advert.progress * advert.seconds) / advert.seconds  // in steps, since each change starts the bar's way anew
                text: advert.progress < 1 ? Loc.alize("house_ad_seconds", {seconds: Math.ceil(advert.seconds * (1 - advert.progress))})
                    : advert.isRewarded ? Loc.alize("house_ad_earned") : Loc.alize("house_ad_thanks")
            }
            IconButton {
                objectName: "closeAdButton"
                art: advert.progress < 1 ? "Icons/Close" : "Icons/Check"
                tone: advert.progress < 1 ? Theme.asleep : Theme.go
                onClicked: advert.answer = advert.progress < 1 ? "skipped" : "watched"
            }
        }
        ColumnLayout {
            anchors.centerIn: parent
            width: Theme.cardWidth
            spacing: Theme.margin

            LanternGlow {
                Layout.alignment: Qt.AlignCenter
                Layout.preferredWidth: 1000
                Layout.preferredHeight: 1000

                Picture {
                    anchors.centerIn: parent
                    size: 640
                    art: advert.shown.art
                    rotation: 8 * Math.sin(advert.progress * 4 * Math.PI)
                    scale: 0.8 + 0.2 * advert.progress
                }
            }
            LabelFace { text: advert.shown.name; lit: true; size: Theme.titleSize }
            LabelFace { text: advert.shown.pitch; lit: true; size: Theme.buttonSize }
            TextButton {
                objectName: "adLinkButton"
                text: Loc.alize("house_ad_link")
                tone: advert.shown.tone
                onClicked: advert.answer = "clicked"
            }
        }
        LabelFace {
            visible: advert.isRewarded && advert.progress < 1
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
            text: Loc.alize("house_ad_hint")
            color: Theme.cream
        }
    }
}
