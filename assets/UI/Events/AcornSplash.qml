EventSplash { art: "Events/Acorn" }
