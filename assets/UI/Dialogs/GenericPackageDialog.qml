import QtQuick
import UI.Shop
import Zedoza.Game

GenericPackageDialog {
    id: offer

    OfferCard { dialog: offer; closes: offer }
}
