import UI.Widgets
import Zedoza.Game

EventDetailsDialog {
    id: dialog

    splashImageContainer: head.splashContainer
    leaderboard: board

    DialogCard {
        title: dialog.header
        closes: dialog

        header: EventHead { id: head; of: dialog }

        EventLeaderboard { id: board }
    }
}
