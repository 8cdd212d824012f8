import UI.Decoration

Ornament { art: "Decoration/Glade/Baubles"; x: 755; y: 550; width: 280; height: 480 }
