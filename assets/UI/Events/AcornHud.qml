EventButton { icon: "UI/Events/ScoreIcons/Acorn" }
