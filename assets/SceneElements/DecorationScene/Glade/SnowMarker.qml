import UI.Decoration

Marker { x: 520; y: 1290 }
