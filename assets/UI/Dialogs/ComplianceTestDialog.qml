import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

ComplianceTestDialog {
    id: dialog

    PageFrame {
        title: "Test Compliance"
        closes: dialog

        header: GridLayout {
            columns: 2
            rowSpacing: Theme.smallGap
            columnSpacing: Theme.smallGap

            ToolButton { objectName: "privacySettingsButton"; enabled: dialog.hasPrivacySettings; text: "Privacy options"; onClicked: dialog.OnPrivacySettingsButtonClicked() }
            ToolButton { text: "Ask again"; onClicked: dialog.OnRewshowCmpClicked() }
            ToolButton { text: "GDPR applies"; tone: Theme.calm; onClicked: dialog.OnSetGDPRApplies(true) }
            ToolButton { text: "GDPR doesn't apply"; tone: Theme.calm; onClicked: dialog.OnSetGDPRApplies(false) }
            ToolButton { text: dialog.toggleGDPRWhitelistText; tone: Theme.gold; onClicked: dialog.OnToggleGDPRWhitelistClicked() }
            ToolButton { text: "Reset consent"; tone: Theme.danger; onClicked: dialog.OnResetCmpClicked() }
        }

        Readout { objectName: "debugText"; text: dialog.debugText }
    }
}
