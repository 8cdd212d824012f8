import UI.Decoration

Ornament { art: "Decoration/Pond/FloatingLights"; x: 525; y: 755; width: 530; height: 340 }
