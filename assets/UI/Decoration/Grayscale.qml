import QtQuick

// As an item's layer effect.
ShaderEffect {
    fragmentShader: "qrc:/progression/decoration/grayscale.frag.qsb"
}
