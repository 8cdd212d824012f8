import QtQuick
import UI.Teams
import Zedoza.Game

TeamInfoDialog {
    id: dialog

    TeamInfoCard { info: dialog }
}
