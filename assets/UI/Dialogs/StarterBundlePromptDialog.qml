import QtQuick
import UI.Shop
import Zedoza.Game

StarterBundlePromptDialog {
    id: offer

    OfferCard { dialog: offer; closes: offer }
}
