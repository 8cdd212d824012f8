import UI.Decoration

Ornament { art: "Decoration/Pond/Wreck"; x: 185; y: 615; width: 370; height: 330 }
