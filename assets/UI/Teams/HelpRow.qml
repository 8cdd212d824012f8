import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets

// A request for coins, or an answer to one. Its children follow the words.
ListRow {
    id: row

    required property var sentBy
    property string title
    property string description
    property alias below: words.data
    property alias requestId: avatar.requestId
    readonly property alias coinOrigin: avatar

    tappable: false

    Avatar {
        id: avatar

        property string requestId

        portrait: row.sentBy.portrait
    }
    ColumnLayout {
        id: words
        spacing: Theme.line

        Detail { text: row.sentBy.name; color: Theme.wood[2] }
        LineLabel { text: row.title }
        Note { text: row.description; horizontalAlignment: Text.AlignLeft; Layout.preferredWidth: 0 }
    }
}
