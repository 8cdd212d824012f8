import UI.Decoration

Ornament { art: "Decoration/Glade/Hearth"; x: 155; y: 370; width: 410; height: 665 }
