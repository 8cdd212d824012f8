import UI.Decoration

World { ground: "Decoration/Garden/Ground" }
