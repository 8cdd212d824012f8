EventSplash { art: "Events/Lantern" }
