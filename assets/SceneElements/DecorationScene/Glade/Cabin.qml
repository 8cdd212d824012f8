import UI.Decoration

Ornament { art: "Decoration/Glade/Cabin"; x: 135; y: 505; width: 460; height: 485 }
