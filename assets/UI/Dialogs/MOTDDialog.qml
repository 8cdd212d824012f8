import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

MOTDDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("motd_header")
        closes: dialog

        PageCarousel {
            implicitHeight: 1300
            shouldLoop: false
            onActiveIndexChanged: index => dialog.ActiveIndexChanged(index)

            Repeater {
                objectName: "messages"
                model: dialog.pages

                Item {
                    id: page

                    required property int index
                    required property string header
                    required property string postedOn
                    required property string body
                    required property string imageUrl
                    required property var reward
                    required property string rewardLabel
                    required property bool isRewarded
                    required property string actionLabel

                    Sheet {
                        anchors.fill: parent

                        header: [
                            Heading { objectName: "messageHeader"; text: page.header; maximumLineCount: 2; elide: Text.ElideRight },
                            Note { visible: text; text: page.postedOn }
                        ]

                        WebPicture {
                            id: picture
                            objectName: "messagePicture"
                            visible: page.imageUrl
                            Layout.fillWidth: true
                            implicitHeight: page.reward.icon ? 280 : 640
                            url: page.imageUrl
                            edge: Theme.ink

                            LoadingSpinner { anchors.centerIn: parent; visible: !picture.isLoaded }
                        }
                        Picture { visible: !page.imageUrl; art: "Prompts/Letter"; size: page.reward.icon ? 240 : 420 }
                        LabelFace { visible: text; text: page.body }
                        ListRow {
                            visible: page.reward.icon
                            tappable: false
                            highlighted: !page.isRewarded

                            RewardTile { reward: page.reward; size: 170 }
                            LabelFace { text: page.rewardLabel; horizontalAlignment: Text.AlignLeft }
                            Picture { objectName: "rewardCheckMark"; visible: page.isRewarded; art: "Icons/Check" }
                        }

                        footer: TextButton {
                            objectName: "actionButton"
                            visible: page.actionLabel
                            text: page.actionLabel
                            onClicked: dialog.OnActionButtonClicked(page.index)
                        }
                    }
                }
            }
        }
    }
}
