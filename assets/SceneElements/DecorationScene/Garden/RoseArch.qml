import UI.Decoration

Ornament { art: "Decoration/Garden/RoseArch"; x: 680; y: 475; width: 440; height: 460 }
