import QtQuick
import UI.Kit
import UI.Widgets

// Answers "given" or "refused"; neither button is louder than the other.
Item {
    id: form

    required property bool isAnswered
    required property bool isGiven
    property string answer

    objectName: "consentForm"
    anchors.fill: parent

    ScreenDim {}
    MouseArea { anchors.fill: parent }
    DialogCard {
        title: "Your privacy"

        Picture { size: 220; art: "Icons/Lock" }
        LabelFace { text: "Adverts pay for this game. May our advertising partners keep an identifier on this device, to choose adverts for you and to count them?" }
        LabelFace { text: "If you say no, you see no adverts, and there are no videos to watch for rewards." }
        Note {
            text: !form.isAnswered ? "You can change your answer in the settings."
                : form.isGiven ? "So far you have said yes. A no counts at once."
                : "So far you have said no. A yes counts from the next start."
        }

        footer: [
            TextButton { objectName: "refuseConsentButton"; text: "No, thanks"; tone: Theme.calm; onClicked: form.answer = "refused" },
            TextButton { objectName: "giveConsentButton"; text: "I agree"; tone: Theme.calm; onClicked: form.answer = "given" }
        ]
    }
}
