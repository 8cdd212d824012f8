import UI.Decoration

Ornament { art: "Decoration/Garden/Rubble"; x: 140; y: 720; width: 370; height: 270 }
