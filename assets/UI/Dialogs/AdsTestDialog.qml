import QtQuick
import QtQuick.Layouts
import UI.DevTools
import UI.Kit
import UI.Widgets
import Zedoza.Game

AdsTestDialog {
    id: dialog

    PageFrame {
        title: "Test Ads"
        closes: dialog

        header: GridLayout {
            columns: 2
            rowSpacing: Theme.smallGap
            columnSpacing: Theme.smallGap

            ToolButton { enabled: !dialog.isBusy; text: "Play interstitial"; onClicked: dialog.OnPlayInterstitialClicked() }
            ToolButton { enabled: !dialog.isBusy; text: "Play rewarded video"; onClicked: dialog.OnPlayRewardedVideoClicked() }
            ToolButton { text: "Mediation debugger"; tone: Theme.calm; onClicked: dialog.OnShowMediationDebuggerClicked() }
            ToolButton { text: "Creative debugger"; tone: Theme.calm; onClicked: dialog.OnShowCreativeDebuggerClicked() }
            ToolButton { Layout.columnSpan: 2; text: dialog.toggleTestAdsButtonText; tone: Theme.gold; onClicked: dialog.OnToggleTestAdsClicked() }
        }

        Readout { objectName: "debugText"; text: dialog.debugText }
    }
}
