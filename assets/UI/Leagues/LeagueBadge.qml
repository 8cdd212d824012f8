import QtQuick
import QtQuick.Layouts
import Zedoza.Game

// The badge of a tier; nothing without one.
Icon {
    property string tierId

    Layout.alignment: Qt.AlignCenter
    asset: tierId ? "UI/Leagues/Badges/" + tierId : ""
}
