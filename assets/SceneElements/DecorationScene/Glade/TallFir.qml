import UI.Decoration

Ornament { art: "Decoration/Glade/TallFir"; x: 705; y: 475; width: 395; height: 550 }
