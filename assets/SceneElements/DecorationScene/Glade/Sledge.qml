import UI.Decoration

Ornament { art: "Decoration/Glade/Sledge"; x: 405; y: 1345; width: 240; height: 130 }
