import UI.Decoration

Ornament { art: "Decoration/Pond/Jetty"; x: 230; y: 1070; width: 290; height: 410 }
