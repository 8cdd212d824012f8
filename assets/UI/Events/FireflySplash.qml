EventSplash { art: "Events/Firefly" }
