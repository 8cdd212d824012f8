import QtQuick
import UI.Kit

// A soft picture of what lies beneath, taken anew only while the blur comes or goes.
Item {
    id: blur

    required property Item source
    required property bool isOn
    required property bool isAnimated

    anchors.fill: parent
    opacity: isOn ? 1 : 0
    visible: opacity > 0
    Behavior on opacity {
        enabled: blur.isAnimated
        NumberAnimation { duration: 750 }
    }

    // Drawn small and stretched twice, which smooths it. Without a graphics card it is only dimmed.
    readonly property bool canStretch: GraphicsInfo.api !== GraphicsInfo.Software

    Loader {
        anchors.fill: parent
        active: blur.canStretch && blur.visible

        sourceComponent: Item {
            ShaderEffectSource {
                id: small
                anchors.fill: parent
                sourceItem: blur.source
                textureSize: Qt.size(blur.width / 12, blur.height / 12)
                mipmap: true
                live: blur.opacity < 1
                visible: false
            }
            ShaderEffectSource {
                id: smaller
                anchors.fill: parent
                sourceItem: small
                textureSize: Qt.size(blur.width / 40, blur.height / 40)
                live: small.live
                visible: false
            }
            ShaderEffectSource {
                anchors.fill: parent
                sourceItem: smaller
                textureSize: Qt.size(blur.width / 14, blur.height / 14)
                live: small.live
            }
        }
    }
    ScreenDim { opacity: blur.canStretch ? 0.3 : 1 }
}
