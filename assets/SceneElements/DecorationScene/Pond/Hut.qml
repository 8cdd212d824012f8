import UI.Decoration

Ornament { art: "Decoration/Pond/Hut"; x: 175; y: 425; width: 390; height: 520 }
