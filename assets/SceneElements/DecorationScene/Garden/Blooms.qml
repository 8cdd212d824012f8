import UI.Decoration

Ornament { art: "Decoration/Garden/Blooms"; x: 115; y: 1070; width: 470; height: 250 }
