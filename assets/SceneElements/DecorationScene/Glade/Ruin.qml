import UI.Decoration

Ornament { art: "Decoration/Glade/Ruin"; x: 145; y: 685; width: 440; height: 300 }
