import UI.Decoration

World { ground: "Decoration/Glade/Ground" }
