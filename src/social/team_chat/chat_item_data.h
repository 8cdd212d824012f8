#pragma once

#include "social/profile/shown_profile.h"

namespace Zedoza::Services::Social {
struct ChatMessage;
struct RequestClicker;
struct TeamMemberRequest;
}

namespace Zedoza::Game {

enum class ChatItemType { MyMessage, OtherMessage, MyRequest, OtherRequest, TeamUpdate, ClickerMessage };

// One row of the team's chat. What changes as time goes by is looked up whenever it is read.
class ChatItemData {
    Q_GADGET
    Q_PROPERTY(QString look READ Look)  // "message", "update", "request", "clicker"
    Q_PROPERTY(bool isMine READ IsMine)
    Q_PROPERTY(ShownProfile sentBy READ SentBy)
    Q_PROPERTY(QString itemText READ ItemText)  // of a request, what it asks or brings
    Q_PROPERTY(QString ago READ Ago)
    Q_PROPERTY(bool isOnline READ IsOnline)
    Q_PROPERTY(QString requestId READ RequestId)
    Q_PROPERTY(QString title READ Title)
    Q_PROPERTY(QString quantity READ Quantity)  // a request's answers, or a clicker's gift
    Q_PROPERTY(qreal progress READ Progress)
    Q_PROPERTY(int giftEtid READ GiftEtid)
    Q_PROPERTY(QString step READ Step)  // of its button: "open", "underWay", "done", "closed"

public:
    using TeamMemberRequest = Services::Social::TeamMemberRequest;

    static ChatItemData OfUserMessage(const Services::Social::ChatMessage& message);
    static ChatItemData OfTeamUpdate(const Services::Social::ChatMessage& message);
    static ChatItemData OfRequest(std::int64_t poster, std::shared_ptr<TeamMemberRequest> request);
    static ChatItemData OfClicker(const Services::Social::RequestClicker& clicker,
                                  std::shared_ptr<TeamMemberRequest> request);

    ChatItemType type = ChatItemType::TeamUpdate;
    std::int64_t author = 0;  // none below 1
    std::int64_t sentOn = 0;  // Unix seconds

    // As the team has it by now; null for a message.
    const std::shared_ptr<TeamMemberRequest>& Request() const;

    QString Look() const;
    ShownProfile SentBy() const { return ShownProfile::Cached(author); }
    bool IsMine() const { return type == ChatItemType::MyMessage || type == ChatItemType::MyRequest; }
    QString ItemText() const;
    QString Ago() const;
    bool IsOnline() const;
    QString RequestId() const;
    QString Title() const { return RequestText("_title"); }
    QString Quantity() const;
    qreal Progress() const;
    int GiftEtid() const;
    QString Step() const;

private:
    ChatItemData(ChatItemType type, std::int64_t author, std::int64_t sentOn, std::string text,
                 std::shared_ptr<TeamMemberRequest> request = nullptr);

    QString RequestText(std::string_view suffix) const;
    QString GiftText() const;

    std::string text_;
    mutable std::shared_ptr<TeamMemberRequest> request_;
};

}
