import UI.Decoration

Ornament { art: "Decoration/Garden/Bed"; x: 85; y: 1140; width: 525; height: 255 }
