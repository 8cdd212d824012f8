/*
 * Makes the rows of the team's chat out of messages, team updates, requests and the players who
 * answered them, and works out what each shows at the moment. The Of... functions fix a row's
 * type, author and time. What can change is read from the team and chat managers at each call, so
 * one row may answer differently later. Quantity, Progress and Step first call Request(), which
 * brings request_ up to date, and then go on with request_.
 */
#include "social/team_chat/chat_item_data.h"

#include "commands/social/team_commands.h"
#include "common/texts/string_utils.h"
#include "common/texts/text.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/social/teams/team_member_request.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using enum ChatItemType;

static std::int64_t MyId() { return GameState::Player->Id(); }

ChatItemData::ChatItemData(ChatItemType type, std::int64_t author, std::int64_t sentOn, std::string text,
                           std::shared_ptr<TeamMemberRequest> request)
    : type(type), author(author), sentOn(sentOn), text_(std::move(text)), request_(std::move(request)) {}

ChatItemData ChatItemData::OfUserMessage(const ChatMessage& message) {
    return {message.sentBy == MyId() ? MyMessage : OtherMessage, message.sentBy, message.sentOn,
            message.text};
}

ChatItemData ChatItemData::OfTeamUpdate(const ChatMessage& message) {
    return {TeamUpdate, 0, message.sentOn, message.text};
}

ChatItemData ChatItemData::OfRequest(std::int64_t poster, std::shared_ptr<TeamMemberRequest> request) {
    return {poster == MyId() ? MyRequest : OtherRequest, poster, request->postedOn, "", request};
}

// The author is the player who helped, not the one who asked. Claiming needs both: the request,
// and this id to tell whose help it is.
ChatItemData ChatItemData::OfClicker(const RequestClicker& clicker,
                                     std::shared_ptr<TeamMemberRequest> request) {
    return {ClickerMessage, clicker.playerId, clicker.clickedOn, "", std::move(request)};
}

// Each refresh of the team brings new objects, and only those hear of further answers.
const std::shared_ptr<TeamMemberRequest>& ChatItemData::Request() const {
    const auto team = ServiceLocator::Teams->MyTeam();
    // Looks for the poster in the team, then for the request by its id. If either is gone the row
    // keeps the last object it had, so its texts still work. The answer refers to the row's own
    // pointer, which a later call may replace: copy it to hold on to the object across an await.
    if (const TeamMember* poster = request_ && team ? team->GetMember(request_->playerId) : nullptr)
        if (auto current = poster->GetTeamMemberRequest(request_->uniqueId)) request_ = std::move(current);
    return request_;
}

QString ChatItemData::Look() const {
    // There is no default, so a compiler can warn of a type that has no look yet.
    switch (type) {
        case MyMessage:
        case OtherMessage: return "message";
        case MyRequest:
        case OtherRequest: return "request";
        case TeamUpdate: return "update";
        case ClickerMessage: return "clicker";
    }
}

QString ChatItemData::ItemText() const {
    return request_ ? RequestText("_body") : ToQt(StringUtils::PreparePossibleEmojiText(text_));
}

QString ChatItemData::Ago() const { return Format::Ago(sentOn); }

bool ChatItemData::IsOnline() const {
    // Asked only for other players' messages. While the service isn't connected nobody counts as
    // online, whatever the room holds.
    const auto room = ServiceLocator::Chat->TeamChat();
    return type == OtherMessage && ServiceLocator::Chat->Service().IsConnected() && room &&
           room->IsPlayerOnline(author);
}

QString ChatItemData::RequestId() const { return request_ ? ToQt(request_->uniqueId) : ""; }

QString ChatItemData::RequestText(std::string_view suffix) const {
    // The key is made of the request's type, "_claimed" in a clicker's row, and the suffix. So a
    // request and the help given to it share a type but have different titles and bodies.
    return request_ ? QLoc::alize(Text(request_->type, type == ClickerMessage ? "_claimed" : "", suffix))
                    : "";
}

QString ChatItemData::Quantity() const {
    if (!Request()) return {};
    if (type == ClickerMessage) return GiftText();
    // Three answers out of five read "3/5", and Progress() gives 0.6 for them.
    return QString::number(request_->clickers.size()) + "/" + Format::Number(request_->clickersMax);
}

qreal ChatItemData::Progress() const {
    // The cast comes before the division; between whole numbers 3 / 5 would be 0.
    return Request() ? qreal(request_->clickers.size()) / request_->clickersMax : 0;
}

int ChatItemData::GiftEtid() const {
    // Only a gift of exactly one resource has an id to show. 0 stands for everything else: no
    // request, no grant, several grants, or one of another type.
    if (!request_ || request_->receiverGrants.size() != 1) return 0;
    const schema::Grant& grant = request_->receiverGrants[0];
    return grant.grant_type() == schema::ResourceGrant ? grant.grant_subject_id() : 0;
}

// Needs a request, which Quantity() has made sure of. One resource shows its amount, any other
// gift a general text, and no grant nothing.
QString ChatItemData::GiftText() const {
    const auto& grants = request_->receiverGrants;
    if (!GiftEtid()) return grants.empty() ? "" : QLoc::alize("guild_generic_gift");
    return Format::Times(grants[0].grant_amount());
}

QString ChatItemData::Step() const {
    if (!Request()) return "closed";
    const GameTeamManager& teams = *ServiceLocator::Teams;
    if (type == ClickerMessage) {
        const RequestClicker* clicker = request_->GetClicker(author);
        // Asked before the clicker is looked up, so a claim on its way shows as such even if a
        // refresh has dropped the clicker meanwhile.
        if (teams.IsBeingClaimed(*request_, author)) return "underWay";
        if (!clicker) return "closed";
        return HasHelpPaid(*GameState::Player, request_->uniqueId, author) ? "done" : "open";
    }
    if (teams.IsBeingClicked(*request_)) return "underWay";
    if (teams.CanClickRequest(*request_)) return "open";
    // A request that can't be clicked is "done" if the player is among those who answered it, and
    // "closed" for any other reason.
    return request_->GetClicker(MyId()) ? "done" : "closed";
}

}

#include "moc_chat_item_data.cpp"
