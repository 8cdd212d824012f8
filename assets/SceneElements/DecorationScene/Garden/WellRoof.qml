import UI.Decoration

Ornament { art: "Decoration/Garden/WellRoof"; x: 140; y: 475; width: 360; height: 370 }
