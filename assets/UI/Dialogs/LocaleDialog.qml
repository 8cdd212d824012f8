import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

LocaleDialog {
    id: dialog

    DialogCard {
        title: Loc.alize("locale_header")
        closes: dialog

        Picture { art: "Icons/Language"; size: 200 }
        GridLayout {
            columns: cells.count > 4 ? 2 : 1
            columnSpacing: Theme.gap
            rowSpacing: Theme.gap

            Repeater {
                id: cells
                model: dialog.locales

                TextButton {
                    required property int index
                    required property string localeDisplayString
                    required property bool isCurrent

                    Layout.fillWidth: true
                    art: isCurrent ? "Icons/Check" : ""
                    text: localeDisplayString
                    tone: Theme.calm
                    onClicked: dialog.OnLocaleClicked(index)
                }
            }
        }
    }
}
