import UI.Decoration

Ornament { art: "Decoration/Garden/FallenLog"; x: 715; y: 760; width: 385; height: 200 }
