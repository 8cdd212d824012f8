EventButton { icon: "UI/Events/ScoreIcons/WeeklyEventScoreIcon" }
