import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

SubscriptionInformationDialog {
    id: dialog

    DialogCard {
        title: Loc.alize(Loc.IAPLocalizationSheet, "sub_subscription")
        closes: dialog

        RichLabel { markup: dialog.mainText; opensLinks: true; size: Theme.captionSize; horizontalAlignment: Text.AlignLeft }
    }
}
