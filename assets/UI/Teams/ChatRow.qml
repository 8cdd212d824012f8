import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

// Any row of the chat; its look is made for it.
Loader {
    id: row

    required property TeamChatView view
    required property int index
    required property string look
    required property bool isMine
    required property var sentBy
    required property string itemText
    required property string ago
    required property bool isOnline
    required property string requestId
    required property string title
    required property string quantity
    required property real progress
    required property int giftEtid
    required property string step

    width: ListView.view?.cellWidth ?? 0  // qmllint disable
    sourceComponent: look === "message" ? message : look === "update" ? update : look === "request" ? request : clicker

    Component {
        id: message

        Item {
            implicitHeight: bubble.height + Theme.smallGap

            Avatar {
                id: avatar
                x: row.isMine ? parent.width - width : 0
                portrait: row.sentBy.portrait
                isOnline: row.isOnline
            }
            Slip {
                id: bubble

                readonly property real padding: 1.25 * Theme.gap
                readonly property real room: row.width - 1.5 * avatar.width - Theme.gap - 2 * padding

                x: row.isMine ? avatar.x - Theme.gap - width : avatar.width + Theme.gap
                width: Math.max(words.contentWidth, name.width + Theme.gap + time.width) + 2 * padding
                height: words.y + words.height + Theme.gap
                radius: Theme.radius
                highlighted: row.isMine

                Detail {
                    id: name
                    x: bubble.padding
                    y: 0.75 * Theme.gap
                    width: Math.min(implicitWidth, bubble.room - Theme.gap - time.width)
                    text: row.sentBy.name
                    color: Theme.wood[2]
                }
                ValueLabel {
                    id: time
                    anchors { right: parent.right; rightMargin: bubble.padding; baseline: name.baseline }
                    text: row.ago
                    size: 0.85 * Theme.captionSize
                    color: Theme.inkSoft
                }
                LabelFace {
                    id: words
                    objectName: "messageText"
                    anchors { left: name.left; top: name.bottom }
                    width: bubble.room
                    text: row.itemText
                    horizontalAlignment: Text.AlignLeft
                    maximumLineCount: 50  // enough for 700 wide letters; ﷽ is as wide as ten

                    EmojiPainter {
                        readonly property real pixels: Window.window?.sceneScale ?? 1  // for a unit of the design
                        readonly property int sharpness: pixels * Screen.devicePixelRatio > 0.4 ? 1 : 2  // else pale

                        anchors.fill: parent
                        textureSize: Qt.size(sharpness * width * pixels, sharpness * height * pixels)
                        text: words.text
                        font: words.font
                        color: words.color
                    }
                }
            }
        }
    }
    Component {
        id: update

        Note { text: row.itemText + "\n" + row.ago; padding: Theme.gap }
    }
    Component {
        id: request

        HelpRow {
            id: asking
            sentBy: row.sentBy
            title: row.title
            description: row.isMine ? Loc.alize("coinrequest_mine") : row.itemText
            requestId: row.requestId
            highlighted: row.isMine
            below: ProgressBar {
                objectName: "helpProgress"
                Layout.topMargin: Theme.line
                implicitWidth: 0
                value: row.progress
                text: row.quantity

                Picture { x: -size / 4; anchors.verticalCenter: parent.verticalCenter; art: "Icons/Coin"; size: 84 }
            }

            StatusMark { text: row.step === "underWay" ? Loc.alize("guild_sending") : "" }
            TextButton {
                objectName: row.step === "open" ? "helpButton" : "helpInvalidButton"
                visible: !row.isMine && row.step !== "underWay"
                implicitWidth: 270
                text: Loc.alize(row.step === "done" ? "guild_helped" : "guild_help")
                tone: row.step === "open" ? Theme.go : Theme.asleep
                onClicked: row.step === "open" ? row.view.OnHelpClicked(row.index, asking.coinOrigin) : row.view.OnHelpInvalidClicked(row.index)
            }
        }
    }
    Component {
        id: clicker

        HelpRow {
            sentBy: row.sentBy
            title: row.title
            description: row.itemText

            ColumnLayout {
                Layout.fillWidth: false
                spacing: 0

                Icon {
                    id: gift

                    readonly property string requestId: row.requestId

                    Layout.alignment: Qt.AlignCenter
                    visible: templateId
                    templateId: row.giftEtid
                }
                ValueLabel { text: row.quantity; size: Theme.captionSize }
            }
            StatusMark {
                Layout.preferredWidth: 270
                text: row.step === "underWay" ? Loc.alize("guild_claiming") : row.step === "done" ? Loc.alize("guild_claimed") : ""
            }
            TextButton {
                objectName: "claimButton"
                visible: row.step === "open"
                implicitWidth: 270
                text: Loc.alize("guild_claim")
                onClicked: row.view.OnClaimClicked(row.index, gift)
            }
        }
    }
}
