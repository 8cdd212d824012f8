import UI.Decoration

Ornament { art: "Decoration/Garden/Beehive"; x: 875; y: 1035; width: 260; height: 320 }
