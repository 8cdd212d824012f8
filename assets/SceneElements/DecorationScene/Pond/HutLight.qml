import UI.Decoration

Ornament { art: "Decoration/Pond/HutLight"; x: 195; y: 635; width: 395; height: 270 }
