import UI.Decoration

Ornament { art: "Decoration/Garden/Well"; x: 150; y: 765; width: 350; height: 230 }
