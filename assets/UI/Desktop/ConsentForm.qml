import QtQuick
import UI.Kit
import UI.Widgets
import Zedoza.Game

// Answers "given" or "refused"; neither button is louder than the other.
Item {
    id: form

    required property bool isAnswered
    required property bool isGiven
    property string answer

    objectName: "consentForm"
    anchors.fill: parent

    ScreenDim {}
    TouchShield {}
    DialogCard {
        title: Loc.alize("desktop_consent_header")

        Picture { size: 220; art: "Icons/Lock" }
        LabelFace { text: Loc.alize("desktop_consent_question") }
        LabelFace { text: Loc.alize("desktop_consent_refusal") }
        Note {
            text: !form.isAnswered ? Loc.alize("desktop_consent_unanswered")
                : form.isGiven ? Loc.alize("desktop_consent_given")
                : Loc.alize("desktop_consent_refused")
        }

        footer: [
            TextButton { objectName: "refuseConsentButton"; text: Loc.alize("desktop_consent_refuse"); onClicked: form.answer = "refused" },
            TextButton { objectName: "giveConsentButton"; text: Loc.alize("desktop_consent_give"); onClicked: form.answer = "given" }
        ]
    }
}
