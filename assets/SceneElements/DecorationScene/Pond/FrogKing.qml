import UI.Decoration

Ornament { art: "Decoration/Pond/FrogKing"; x: 790; y: 915; width: 180; height: 180 }
