import UI.Decoration

Ornament { art: "Decoration/Pond/Driftwood"; x: 705; y: 935; width: 350; height: 210 }
