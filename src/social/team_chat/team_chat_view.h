#pragma once

#include <set>

#include "commands/pipeline/player_command.h"
#include "social/team_chat/chat_item_data.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Services::Social {
class ChatRoom;
struct TeamMember;
}

namespace Zedoza::Game {

// The team home's chat: messages, requests for coins and the answers to the player's own, in one list.
class TeamChatView : public TabContent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    SHOWN(QString, onlineMembers);
    SHOWN(bool, isOffline);  // with its room loaded, so that messages wait for the line and are sent then
    SHOWN(bool, isLoading);
    SHOWN(bool, isAskingForCoins);
    SHOWN(bool, isOnCoolDown);

public:
    void Begin();  // needs a team, and chat enabled

    Q_INVOKABLE void OnMessageClicked() { WriteMessage(); }

    // --- Coins (team_chat_help.cpp). They fly from the origin, whose `requestId` tells what it shows.
    Q_INVOKABLE void OnRequestClicked() { AskForCoins(); }
    Q_INVOKABLE void OnHelpClicked(int index, QQuickItem* origin) { Help(rows_[index], origin); }
    Q_INVOKABLE void OnHelpInvalidClicked(int index);
    Q_INVOKABLE void OnClaimClicked(int index, QQuickItem* origin) { Claim(rows_[index], origin); }

signals:
    void appended(bool isMine);  // before the list has made room for it
    void coinsChanged();
    void coinWon(QQuickItem* origin, int indexInSequence);  // without an origin it doesn't fly

private:
    using ChatMessage = Services::Social::ChatMessage;
    using ChatRoom = Services::Social::ChatRoom;
    using RequestClicker = Services::Social::RequestClicker;
    using TeamMember = Services::Social::TeamMember;
    using Request = std::shared_ptr<Services::Social::TeamMemberRequest>;

    struct ChatRows : ListModel<ChatItemData> {
        void Refresh() {
            if (Count() > 0) AnnounceChange(0, Count() - 1);
        }
    };

    void OnChatRoomLoaded(const std::shared_ptr<ChatRoom>& room);
    ScreenTask ReloadChatFromTeamRoom();
    bool IsReloading() const { return !buffered_.expired(); }
    std::vector<ChatItemData> CollectRows();
    void CollectNewRequests(std::vector<ChatItemData>& rows);
    void CollectRequest(const TeamMember& poster, const Request& request, std::vector<ChatItemData>& rows);

    void OnNewMessageReceived(const ChatMessage& message);
    void HandleNewRequest(const TeamMember& poster, const Request& request);
    void HandleNewRequestClickers(const TeamMember& poster, const Request& request,
                                  const std::vector<RequestClicker>& clickers);
    void AppendUnannouncedRequests();
    void Append(ChatItemData row);
    ScreenTask SignRows(std::vector<std::int64_t> authors);
    void UpdateOnlineMembers();
    ScreenTask WriteMessage();

    ScreenTask AskForCoins();
    ScreenTask Help(ChatItemData row, QPointer<QQuickItem> origin);
    ScreenTask Claim(ChatItemData row, QPointer<QQuickItem> origin);
    void Celebrate(const PlayerCommandResult& result, const ChatItemData& row, QQuickItem* origin);
    void UpdateCoolDown();

    ChatRows rows_;
    std::shared_ptr<ChatRoom> teamRoom_;
    Subscription newMessages_;
    Subscription presence_;
    int rebuilds_ = 0;  // what waited for profiles across a newer one is dropped
    // Messages that came during a rebuild. That owns them, so it is over however it ends.
    std::weak_ptr<std::vector<ChatMessage>> buffered_;
    std::set<std::int64_t> awaitedAuthors_;
    std::set<std::string> renderedRequests_;
    std::set<std::pair<std::string, std::int64_t>> renderedClickers_;  // by request and player
};

}
