import QtQuick

// Lets no finger through to what lies below. A MouseArea stops only one of them.
MultiPointTouchArea { anchors.fill: parent }
