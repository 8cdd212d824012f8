import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

RewardedTabContent {
    id: page

    walletWidget: wallet

    ColumnLayout {
        anchors.fill: parent
        spacing: Theme.gap

        RowLayout {
            Layout.topMargin: Theme.gap
            Layout.alignment: Qt.AlignCenter
            spacing: Theme.margin

            Wallet { id: wallet }
            TextButton {
                objectName: "cashOutButton"
                visible: wallet.visible && !page.isCashingOut
                text: Loc.alize("cashout_button")
                tone: page.canCashOut ? Theme.go : Theme.asleep
                onClicked: page.OnCashoutClicked()
            }
        }
        Note { objectName: "minimum"; visible: wallet.visible; text: page.minCashoutText }
        Heading { text: Loc.alize(page.isCashingOut ? "cashout_choose" : page.isProgressive ? "rewarded_bar_heading" : "rewarded_offers_heading") }

        ScrollingListView {
            objectName: "offers"
            visible: !page.isCashingOut && !page.isProgressive
            model: page.offers
            emptyText: Loc.alize("rewarded_no_offers")
            delegate: OfferCell { onPartnerWanted: page.OnPartnerClicked(partnerAppId) }
        }
        ScrollingListView {
            objectName: "products"
            visible: page.isCashingOut
            model: page.products
            delegate: ProductCell {
                required property int index

                onClicked: page.OnProductClicked(index)
            }
        }
        ColumnLayout {
            visible: !page.isCashingOut && page.isProgressive
            spacing: Theme.margin

            Earnings { Layout.topMargin: 2 * Theme.margin; art: "GiftCards/Any_Large"; amount: page.progressiveReward; size: 520 }
            ProgressBar {
                objectName: "progressiveBar"
                implicitHeight: 96
                value: page.progressiveFill
                text: Format.Percent(value)
                tone: Theme.go
            }
            LabelFace { text: Loc.alize("rewarded_bar_body") }
            Item { Layout.fillHeight: true }
        }
    }
}
