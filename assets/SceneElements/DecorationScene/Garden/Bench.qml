import UI.Decoration

Ornament { art: "Decoration/Garden/Bench"; x: 735; y: 750; width: 345; height: 215 }
