import UI.Decoration

Ornament { art: "Decoration/Garden/Brambles"; x: 100; y: 1120; width: 490; height: 250 }
