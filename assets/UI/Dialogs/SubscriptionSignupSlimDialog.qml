import QtQuick
import UI.Shop
import Zedoza.Game

SubscriptionSignupSlimDialog {
    id: signup

    SignupCard { dialog: signup }
}
