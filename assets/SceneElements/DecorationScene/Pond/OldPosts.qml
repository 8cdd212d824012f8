import UI.Decoration

Ornament { art: "Decoration/Pond/OldPosts"; x: 245; y: 1105; width: 270; height: 260 }
