import QtQuick
import QtQuick.Layouts
import UI.Kit
import UI.Widgets
import Zedoza.Game

TeamChatView {
    id: chat
    objectName: "teamChat"

    onAppended: isMine => list.follow(isMine)

    ColumnLayout {
        anchors.fill: parent
        spacing: Theme.gap

        Note {
            objectName: "onlineMembers"
            text: Loc.alize(chat.isOffline ? "guild_offline" : "guild_online", { members: chat.onlineMembers })
        }
        ChatListView {
            id: list
            objectName: "chat"
            model: chat.rows
            isLoading: chat.isLoading
            emptyText: Loc.alize("guild_chat_empty")
            delegate: ChatRow { view: chat }

            LabelFace {
                parent: list
                anchors { left: parent.left; right: parent.right; top: parent.verticalCenter; topMargin: Theme.finger }
                visible: chat.isLoading
                text: Loc.alize("guild_chat_reloading_title") + "\n" + Loc.alize("loading_body_generic")
                color: Theme.inkSoft
            }
        }
        RowLayout {
            spacing: Theme.gap

            TextButton {
                objectName: "requestCoinsButton"
                Layout.fillWidth: true
                Layout.preferredWidth: 1
                enabled: !chat.isOnCoolDown && !chat.isAskingForCoins
                art: "Icons/Coin"
                text: Loc.alize(chat.isOnCoolDown ? "guild_request_cool_down" : "guild_request_coins")
                tone: Theme.calm
                onClicked: chat.OnRequestClicked()
            }
            TextButton {
                objectName: "writeButton"
                Layout.fillWidth: true
                Layout.preferredWidth: 1
                art: "Icons/Quill"
                text: Loc.alize("guild_chat_write")
                onClicked: chat.OnMessageClicked()
            }
        }
    }
}
