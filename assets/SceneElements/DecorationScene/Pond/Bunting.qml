import UI.Decoration

Ornament { art: "Decoration/Pond/Bunting"; x: 405; y: 505; width: 430; height: 315 }
