import UI.Decoration

Marker { x: 360; y: 700 }
