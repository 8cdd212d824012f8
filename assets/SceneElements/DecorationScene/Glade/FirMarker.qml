import UI.Decoration

Marker { x: 900; y: 830 }
