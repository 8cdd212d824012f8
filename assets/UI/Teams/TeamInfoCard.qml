import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Social
import UI.Widgets
import Zedoza.Game

// What anybody may know of a team.
DialogCard {
    id: card

    required property TeamInfoDialog info

    component Fact: RowLayout {
        id: fact

        property string key
        property string text

        LineLabel { text: Loc.alize(fact.key); color: Theme.inkSoft }
        ValueLabel { text: fact.text }
    }

    title: Loc.alize("guild_info_header")
    closes: info

    Emblem { objectName: "emblem"; name: card.info.emblem; size: 300 }
    Heading { objectName: "teamName"; text: card.info.teamName; maximumLineCount: 2; elide: Text.ElideRight }
    ListRow {
        tappable: false

        ColumnLayout {
            objectName: "teamFacts"
            spacing: Theme.gap

            Fact { key: "guild_info_members"; text: card.info.memberCount }
            Fact { key: "guild_info_score"; text: Format.Number(card.info.totalScore) }
            Fact { key: "guild_info_helps"; text: Format.Number(card.info.weeklyHelps) }
            Fact { key: "guild_info_policy"; text: card.info.joinPolicy }
            Fact { key: "guild_info_level"; text: card.info.minLevel }
        }
    }

    footer: [
        TextButton {
            objectName: "leaveButton"
            visible: card.info.canLeave
            text: Loc.alize("guild_leave")
            tone: Theme.danger
            onClicked: card.info.OnLeaveClicked()
        },
        TextButton {
            objectName: "joinButton"
            visible: card.info.canJoin
            enabled: !card.info.isBusy
            text: Loc.alize("guild_join")
            onClicked: card.info.OnJoinClicked()
        }
    ]
}
