import UI.Decoration

Marker { x: 320; y: 800 }
