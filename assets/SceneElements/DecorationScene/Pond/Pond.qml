import UI.Decoration

World { ground: "Decoration/Pond/Ground" }
