import UI.Decoration

Marker { x: 345; y: 1190 }
