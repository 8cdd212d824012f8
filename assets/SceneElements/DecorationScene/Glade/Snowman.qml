import UI.Decoration

Ornament { art: "Decoration/Glade/Snowman"; x: 175; y: 1050; width: 285; height: 335 }
