import UI.Decoration

Ornament { art: "Decoration/Garden/WellFlowers"; x: 110; y: 665; width: 420; height: 340 }
