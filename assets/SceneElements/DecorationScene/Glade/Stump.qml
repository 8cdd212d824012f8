import UI.Decoration

Ornament { art: "Decoration/Glade/Stump"; x: 785; y: 800; width: 240; height: 210 }
