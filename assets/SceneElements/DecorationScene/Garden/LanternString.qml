import UI.Decoration

Ornament { art: "Decoration/Garden/LanternString"; x: 720; y: 580; width: 360; height: 320 }
