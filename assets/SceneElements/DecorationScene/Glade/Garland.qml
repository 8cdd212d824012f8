import UI.Decoration

Ornament { art: "Decoration/Glade/Garland"; x: 175; y: 730; width: 370; height: 160 }
