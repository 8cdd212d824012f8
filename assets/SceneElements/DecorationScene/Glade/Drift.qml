import UI.Decoration

Ornament { art: "Decoration/Glade/Drift"; x: 175; y: 1175; width: 365; height: 190 }
