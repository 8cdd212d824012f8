import UI.Decoration

Marker { x: 400; y: 1230 }
