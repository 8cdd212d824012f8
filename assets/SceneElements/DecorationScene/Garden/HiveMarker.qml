import UI.Decoration

Marker { x: 1005; y: 1210 }
