import QtQuick
import UI.Shop
import Zedoza.Game

RenewSubscriptionDialog {
    id: signup

    SignupCard { dialog: signup }
}
