import UI.Decoration

Ornament { art: "Decoration/Pond/Lilies"; x: 670; y: 915; width: 445; height: 240 }
