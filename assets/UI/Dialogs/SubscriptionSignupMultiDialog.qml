import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Shop
import Zedoza.Game

SubscriptionSignupMultiDialog {
    id: signup

    SignupCard {
        dialog: signup

        plans: Repeater {
            objectName: "plans"
            model: signup.plans.length

            GameButton {
                id: slot

                required property int index
                readonly property var plan: signup.plans[index]
                readonly property bool isSelected: index === signup.selectedPlan

                Layout.fillWidth: true
                Layout.fillHeight: true
                Layout.preferredWidth: 1
                implicitHeight: Math.max(210, offer.implicitHeight + 2 * Theme.gap)  // a long price takes two lines
                onClicked: signup.OnPlanTapped(index)
                onIsSelectedChanged: if (isSelected) punch.restart()

                Slip { anchors.fill: parent; highlighted: slot.isSelected }
                ColumnLayout {
                    id: offer

                    anchors { fill: parent; margins: Theme.gap; leftMargin: Theme.smallGap; rightMargin: Theme.smallGap }
                    spacing: 0

                    LabelFace { text: Loc.alize(Loc.IAPLocalizationSheet, ["sub_weekly", "sub_monthly", "sub_annual"][slot.index]) }
                    LabelFace { text: slot.plan.price; size: Theme.captionSize; Layout.fillHeight: true }
                    Note {
                        text: slot.plan.trialDays ? Loc.alize(Loc.IAPLocalizationSheet, "sub_trial", { days: slot.plan.trialDays }) : ""
                        color: Theme.go[2]
                    }
                }
                Picture {
                    id: mark
                    anchors { right: parent.right; top: parent.top; rightMargin: -Theme.gap; topMargin: -1.5 * Theme.gap }
                    visible: slot.isSelected
                    art: "Icons/Check"
                    size: 72

                    NumberAnimation on scale { id: punch; from: 1.6; to: 1; duration: 350; easing.type: Theme.arriving }
                }
            }
        }
    }
}
