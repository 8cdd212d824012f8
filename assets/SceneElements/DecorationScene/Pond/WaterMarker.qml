import UI.Decoration

Marker { x: 960; y: 1040 }
