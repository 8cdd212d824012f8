import QtQuick
import UI.Kit
import UI.Widgets

// What an SDK tells a developer.
Item {
    id: report

    required property string title
    required property string text
    property string answer

    objectName: "sdkReport"
    anchors.fill: parent

    ScreenDim {}
    TouchShield {}
    DialogCard {
        title: report.title

        LabelFace { text: report.text }

        footer: TextButton { objectName: "closeReportButton"; text: "Close"; onClicked: report.answer = "closed" }
    }
}
