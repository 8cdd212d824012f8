/*
 * Gathers the team room's messages, the team's open coin requests and the recent answers to the
 * player's own into one list. A loaded room starts a rebuild, which may wait a little for the
 * authors' profiles; messages that arrive meanwhile are buffered and replayed at its end. After
 * that, pushes and team updates add rows at the bottom. Rebuilds and pushes share the rendered
 * sets, so that a request or a click gets one row whichever way it comes first.
 */
#include "social/team_chat/team_chat_view.h"

#include "common/stable_sort.h"
#include "common/texts/string_extensions.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/teams/team_member_request.h"
#include "social/teams/game_chat_manager.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_texts.h"
#include "ui/dialogs/full_screen_keyboard_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

static const QmlType<TeamChatView> registered;

constexpr auto NamesPatience = 2s;  // the words matter more

static bool IsFromUser(const ChatMessage& message) {
    return message.messageType == ChatMessageType::UserMessage ||
           message.messageType == ChatMessageType::UserLocalizedTypedMessage;
}

static bool IsTeamUpdate(const ChatMessage& message) {
    return message.messageType == ChatMessageType::TeamUpdate;
}

static bool IsUnsigned(const ChatItemData& row) { return row.author >= 1 && !row.SentBy().IsKnown(); }

static std::vector<std::int64_t> UnsignedAuthors(const std::vector<ChatItemData>& rows) {
    std::vector<std::int64_t> authors;
    for (const ChatItemData& row : rows)
        if (IsUnsigned(row)) authors.push_back(row.author);
    return authors;
}

void TeamChatView::Begin() {
    GameTeamManager& teams = *ServiceLocator::Teams;
    Keep(ServiceLocator::Chat->OnChatRoomLoaded.Subscribe(
        std::bind_front(&TeamChatView::OnChatRoomLoaded, this)));
    Keep(teams.OnNewRequestPosted.Subscribe(std::bind_front(&TeamChatView::HandleNewRequest, this)));
    Keep(
        teams.OnNewRequestClickers.Subscribe(std::bind_front(&TeamChatView::HandleNewRequestClickers, this)));
    Keep(teams.OnCurrentTeamUpdated.Subscribe([this](const auto&) {
        AppendUnannouncedRequests();
        SignRows(UnsignedAuthors(rows_.Rows()));  // those whose names couldn't be had before
    }));

    onlineMembers_ = "-";
    isLoading_ = true;
    // The room may have loaded before this view subscribed, so it is passed in by hand; null is
    // ignored until the event brings one. isLoading_ is set before, since the rebuild begun here
    // may already clear it.
    OnChatRoomLoaded(ServiceLocator::Chat->TeamChat());
    // The count of members waits for isLoading_ to clear, because UpdateOnlineMembers reads
    // teamRoom_, which is null until a team room has loaded.
    KeepFresh(
        [this] {
            ServiceLocator::Chat->Service().ConnectSoon();
            rows_.Refresh();
            UpdateCoolDown();
            if (!isLoading_) UpdateOnlineMembers();
        },
        1s);
}

void TeamChatView::OnChatRoomLoaded(const std::shared_ptr<ChatRoom>& room) {
    if (!room || room->RoomType() != ChatRoomType::Team) return;
    // Held in members instead of through Keep, so that a room loaded later replaces the
    // subscriptions to the one before.
    newMessages_ =
        room->OnNewMessageReceived.Subscribe(std::bind_front(&TeamChatView::OnNewMessageReceived, this));
    presence_ = room->OnPresenceChanged.Subscribe([this](const auto&) { UpdateOnlineMembers(); });
    teamRoom_ = room;
    ReloadChatFromTeamRoom();
}

ScreenTask TeamChatView::ReloadChatFromTeamRoom() {
    // Tells this rebuild from later ones across the wait. If rebuild 1 is still waiting when 2
    // begins, it wakes to find rebuilds_ at 2 and leaves the list to the newer one, which has read
    // the room afresh.
    const int rebuild = ++rebuilds_;
    const auto buffered = std::make_shared<std::vector<ChatMessage>>();
    buffered_ = buffered;
    std::vector<ChatItemData> rows = CollectRows();
    rows_.Populate({});
    isLoading_ = true;  // with every profile at hand, no frame sees it
    emit changed();

    co_await AnswerWithin(NamesPatience, SocialProfiles().LoadPlayerProfiles(UnsignedAuthors(rows)), {});
    if (rebuild != rebuilds_) co_return;
    rows_.Populate(std::move(rows));
    SignRows(UnsignedAuthors(rows_.Rows()));
    // Must come before the replay: while buffered_ is alive, OnNewMessageReceived would push each
    // message back onto the very vector this loop walks, instead of adding a row.
    buffered_.reset();
    for (const ChatMessage& message : *buffered) OnNewMessageReceived(message);

    isLoading_ = false;
    UpdateOnlineMembers();
    if (rows_.Count() > 0) rows_.SnapToCell(rows_.Count() - 1);
}

std::vector<ChatItemData> TeamChatView::CollectRows() {
    std::vector<ChatItemData> rows;
    for (const ChatMessage& message : teamRoom_->LoadedMessages()) {
        if (IsFromUser(message)) rows.push_back(ChatItemData::OfUserMessage(message));
        else if (IsTeamUpdate(message)) rows.push_back(ChatItemData::OfTeamUpdate(message));
    }
    // The rows are made anew, so what was rendered must be forgotten; otherwise the inserts in
    // CollectRequest would fail and the requests would be missing from the new list.
    renderedRequests_.clear();
    renderedClickers_.clear();
    CollectNewRequests(rows);
    // Requests were collected after the messages and find their place in time here. Rows with
    // equal times keep the order in which they were collected.
    StableSort(rows, {}, &ChatItemData::sentOn);
    return rows;
}

void TeamChatView::CollectNewRequests(std::vector<ChatItemData>& rows) {
    if (const auto team = ServiceLocator::Teams->MyTeam())
        for (const TeamMember& member : team->roster)
            for (const Request& request : member.outstandingRequests) CollectRequest(member, request, rows);
}

void TeamChatView::CollectRequest(const TeamMember& poster, const Request& request,
                                  std::vector<ChatItemData>& rows) {
    const std::int64_t now = GameTime::Now().UnixSeconds();
    // Open means neither expired nor full. With clickersMax at 3, the third click closes the
    // request: it gets no row any more, but the clicks on the player's own are still collected
    // below.
    if (now < request->expiresOn && std::ssize(request->clickers) < request->clickersMax) {
        if (request->type != TeamMemberRequest::RequestTypeCoins) return;
        if (renderedRequests_.insert(request->uniqueId).second)
            rows.push_back(ChatItemData::OfRequest(poster.playerId, request));
    }
    if (request->playerId != GameState::Player->Id()) return;
    for (const RequestClicker& clicker : request->clickers) {
        // Old clicks are left out: with a window of 60 seconds, one made 60 seconds ago is skipped
        // and one made 59 seconds ago is shown.
        if (clicker.clickedOn <= now - GameTeamManager::MaxClickDisplaySeconds) continue;
        if (renderedClickers_.emplace(request->uniqueId, clicker.playerId).second)
            rows.push_back(ChatItemData::OfClicker(clicker, request));
    }
}

void TeamChatView::OnNewMessageReceived(const ChatMessage& message) {
    if (!IsFromUser(message) && !IsTeamUpdate(message)) return;
    if (IsReloading()) buffered_.lock()->push_back(message);
    else if (message.sentBy >= 1) Append(ChatItemData::OfUserMessage(message));
    else if (IsTeamUpdate(message)) Append(ChatItemData::OfTeamUpdate(message));
}

void TeamChatView::HandleNewRequest(const TeamMember& poster, const Request& request) {
    // Checked before the insert, so that a request skipped during a rebuild isn't marked as
    // rendered and AppendUnannouncedRequests can still add it.
    if (IsReloading() || request->type != TeamMemberRequest::RequestTypeCoins) return;
    if (renderedRequests_.insert(request->uniqueId).second)
        Append(ChatItemData::OfRequest(poster.playerId, request));
}

void TeamChatView::HandleNewRequestClickers(const TeamMember& poster, const Request& request,
                                            const std::vector<RequestClicker>& clickers) {
    if (IsReloading() || poster.playerId != GameState::Player->Id()) return;
    for (const RequestClicker& clicker : clickers)
        if (renderedClickers_.emplace(request->uniqueId, clicker.playerId).second)
            Append(ChatItemData::OfClicker(clicker, request));
}

// A refresh of the team brings those whose push never came, such as while the connection was down.
void TeamChatView::AppendUnannouncedRequests() {
    if (!teamRoom_ || IsReloading()) return;
    std::vector<ChatItemData> rows;
    // Yields just those not yet in the rendered sets, so repeated team updates add nothing twice.
    CollectNewRequests(rows);
    for (const ChatItemData& row : rows) Append(row);
}

// It takes its place at once and gets its author's name later, so that no answer overtakes its question.
// However fast somebody writes, their name is asked for once at a time.
void TeamChatView::Append(ChatItemData row) {
    emit appended(row.IsMine());
    rows_.Append(row);
    // The insert comes last, so that signed rows leave no author behind that SignRows would never
    // erase.
    if (IsUnsigned(row) && awaitedAuthors_.insert(row.author).second) SignRows({row.author});
}

ScreenTask TeamChatView::SignRows(std::vector<std::int64_t> authors) {
    if (authors.empty()) co_return;
    co_await SocialProfiles().LoadPlayerProfiles(authors);
    // Erased even if no name came, so that the author's next message asks again.
    for (const std::int64_t author : authors) awaitedAuthors_.erase(author);
    rows_.Refresh();
}

// Needs teamRoom_, so it must not be called before a room has loaded.
void TeamChatView::UpdateOnlineMembers() {
    const auto team = ServiceLocator::Teams->MyTeam();
    isOffline_ = !ServiceLocator::Chat->Service().IsConnected();
    onlineMembers_ = team && !isOffline_
                         ? TeamTexts::Capacity("guild_capacity_label",
                                               teamRoom_->PlayersCurrentlyHere().size(), team->maxCapacity)
                         : "-";
    emit changed();
}

// Goes on without the screen: whoever is put out of the team meanwhile keeps the text as a draft.
static QCoro::Task<> WriteToTeam() {
    std::string& draft = ServiceLocator::Chat->draft;
    const KeyboardEntryResult entry = co_await FullScreenKeyboardDialog::Display(
        draft, KeyboardType::Default, GameConstants::MaxChatMessageLen);
    draft = ToQt(entry.TextEntry).trimmed().toStdString();
    const auto room = ServiceLocator::Chat->TeamChat();
    if (!entry.DidSubmit || !room) co_return;  // until its room has loaded, the text stays a draft
    // Empties the draft before sending. A text of blanks was trimmed to nothing and isn't sent.
    const std::string text = std::exchange(draft, {});
    if (!text.empty()) room->SendUserMessage(StringExtensions::ReplaceSmartQuotes(text));
}

ScreenTask TeamChatView::WriteMessage() {
    const Action action = BeginAction();
    if (action) co_await WriteToTeam();
}

}

#include "moc_team_chat_view.cpp"
