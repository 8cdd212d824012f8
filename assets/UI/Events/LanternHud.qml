EventButton { icon: "UI/Events/ScoreIcons/Lantern" }
