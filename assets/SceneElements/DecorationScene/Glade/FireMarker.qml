import UI.Decoration

Marker { x: 920; y: 1330 }
