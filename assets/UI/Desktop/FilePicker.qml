import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Shows one folder. Answers the path of the file or folder that was touched, or "back".
Item {
    id: picker

    required property string folder
    required property var entries  // name, path and, of a file, its address
    property string answer

    objectName: "filePicker"
    anchors.fill: parent

    ScreenDim {}
    TouchShield {}
    DialogCard {
        title: Loc.alize("desktop_files_header")

        header: RowLayout {
            spacing: Theme.gap

            IconButton { objectName: "parentFolderButton"; art: "Icons/Back"; onClicked: picker.answer = picker.folder + "/.." }
            LineLabel { text: picker.folder; elide: Text.ElideLeft }
        }

        ScrollingListView {
            objectName: "files"
            model: picker.entries
            emptyText: Loc.alize("desktop_files_empty")

            delegate: ListRow {
                id: row

                required property var modelData
                readonly property bool isFolder: !modelData.file.toString()

                onClicked: picker.answer = modelData.path

                Picture { visible: row.isFolder; art: "Icons/Folder"; size: 140 }
                Image {
                    visible: !row.isFolder
                    Layout.preferredWidth: 140
                    Layout.preferredHeight: 140
                    sourceSize: Qt.size(140, 140)
                    source: row.modelData.file
                    fillMode: Image.PreserveAspectFit
                    autoTransform: true
                    asynchronous: true
                }
                LineLabel { text: row.modelData.name }
            }
        }

        footer: TextButton { objectName: "cancelPickButton"; text: Loc.alize("cancel"); tone: Theme.wood; onClicked: picker.answer = "back" }
    }
}
