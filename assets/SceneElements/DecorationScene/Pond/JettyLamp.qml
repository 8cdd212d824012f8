import UI.Decoration

Ornament { art: "Decoration/Pond/JettyLamp"; x: 225; y: 925; width: 310; height: 320 }
