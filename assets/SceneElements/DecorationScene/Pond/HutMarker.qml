import UI.Decoration

Marker { x: 370; y: 640 }
