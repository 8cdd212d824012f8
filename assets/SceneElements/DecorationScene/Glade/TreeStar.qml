import UI.Decoration

Ornament { art: "Decoration/Glade/TreeStar"; x: 785; y: 355; width: 230; height: 230 }
