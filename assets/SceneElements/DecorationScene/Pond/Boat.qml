import UI.Decoration

Ornament { art: "Decoration/Pond/Boat"; x: 470; y: 1095; width: 390; height: 260 }
