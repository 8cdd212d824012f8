import UI.Decoration

Ornament { art: "Decoration/Glade/Campfire"; x: 715; y: 1160; width: 410; height: 295 }
