/*
 * Keeps the player's chat rooms in step with the server over one ChatClient, which Init creates
 * from the server's reply. desiredChatRooms_ lists the rooms to be in, joinedRooms_ those whose
 * join succeeded since the last connection opened, and loadedChatRooms_ the room objects, which
 * outlast a broken line until a new join replaces them. Persistent messages are stored on the
 * device until they are seen in their room, and are posted again after a join. User messages for a
 * room that is not joined yet are held as orphans and handed to the room when it is built.
 */
#include "services/social/chat/chat_manager.h"

#include <QString>
#include <algorithm>

#include "common/texts/qt_text.h"
#include "player/player.h"
#include "runtime/device/device_preferences.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/texts/loc.h"
#include "services/social/chat/chat_client.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using namespace Game;

namespace {

const Logger log("Zedoza.Services.Social.ChatManager");

constexpr std::string_view UnheardMessagesKey = "UnheardChatMessages";

// A canned message has a type.
void Count(StatsAction action, const ChatRoom& room, const std::string& text, StatsValue type = {}) {
    // The length is taken from the Qt string, which counts UTF-16 units and not bytes: a typical
    // emoji is 2 there and 4 in the UTF-8 text.
    StatsProps props{{StatsProp::chat_room_id, room.RoomId()},
                     {StatsProp::chat_room_type, EnumText(room.RoomType())},
                     {StatsProp::length, static_cast<std::int32_t>(ToQt(text).size())}};
    if (!std::holds_alternative<std::monostate>(type)) props[StatsProp::type] = std::move(type);
    Stats::Count(action, std::move(props));
}

void CountSent(StatsAction action, const ChatRoom* room, const std::string& text, StatsValue type = {}) {
    if (room) return Count(action, *room, text, std::move(type));
    log.Info(
        "Sent a message to a chat room we don't appear to be in - may not make it to desired destination");
}

void CountReceived(const ChatRoom& room, const ChatMessage& message) {
    // The player's own messages come back from the server too; they were counted when they were
    // sent.
    if (GameState::Player && GameState::Player->Id() == message.sentBy) return;
    if (message.messageType == ChatMessageType::UserMessage)
        return Count(StatsAction::chat_receive_message, room, message.text);
    Count(StatsAction::chat_receive_canned_message, room, message.text, EnumText(message.messageSubType));
}

}

ChatManager::ChatManager(const SocialTransport& transport) : transport_(transport) {}
ChatManager::~ChatManager() = default;

void ChatManager::Init(const Json& initReply) {
    const Json* chat = SafeGetDict(initReply, "Chat");
    if (!chat) return;
    const std::string chatUrl = SafeGetString(*chat, "ChatUrl");
    if (chatUrl.empty()) return log.Error("Failed to initialize chat, no URL was provided");
    if (!chatUrl.starts_with("wss://"))  // the session's token goes there
        return log.Error("Failed to initialize chat, its address is not secure");
    if (!SafeGetBool(*chat, "Enabled")) return;

    // The rooms must be known first, since FindUnheardMessages skips messages for rooms that are
    // not wanted.
    for (const auto& membership : ParseEach<ChatRoomMembership>(*chat, "Rooms")) Want(membership);
    FindUnheardMessages();
    // The constructor already starts to connect. The subscriptions below are still in time,
    // because Qt reports the open connection from its event loop, after this method has returned.
    client_ = std::make_unique<ChatClient>(Text(chatUrl, "ws?token=", transport_.Session().gameSessionToken));
    subscriptions_.push_back(
        client_->OnConnected.Subscribe([this] { TaskExtensions::WrapErrors(JoinAllRooms()); }));
    subscriptions_.push_back(
        client_->OnMessageReceived.Subscribe([this](const auto& message) { OnMessageReceived(message); }));
    subscriptions_.push_back(client_->OnPong.Subscribe([this](const PongChatMessage& pong, TimeSpan latency) {
        lastCcuCount_ = pong.ccu;
        lastLatencyReading_ = latency;
    }));
}

bool ChatManager::IsConnected() const { return client_ && client_->IsConnected(); }

void ChatManager::ConnectSoon() {
    if (client_) client_->ConnectSoon();
}

bool ChatManager::IsAwaitingReply() const { return client_ && client_->IsAwaitingReply(); }

std::string_view ChatManager::SocketStatus() const {
    return client_ ? client_->SocketStatus() : "Disconnected";
}

// --- Rooms

void ChatManager::JoinRoomIfRequired(const ChatRoomMembership& membership) {
    if (!client_) return;
    Want(membership);  // who left and came back while the connection was down has a new signature
    if (HasJoined(membership.roomId)) return;
    if (IsConnected()) TaskExtensions::WrapErrors(BeginJoinRoom(membership));  // else the connection will
}

// Each room is replaced as its own result comes, so that nothing falls between the old one and the new.
QCoro::Task<> ChatManager::JoinAllRooms() {
    // False on the first connection, so OnConnectionRenewed is raised only for later ones.
    const bool isRenewed = std::exchange(hasConnected_, true);
    // A join counts for one connection only. The room objects stay in loadedChatRooms_, so there
    // is something to show until each is replaced.
    joinedRooms_.clear();
    std::vector<QCoro::Task<>> joins;
    // A QCoro task runs as soon as it is made, so the joins are all sent before the first is
    // awaited: three rooms that do not answer cost about 10 seconds and not 30. The loop walks a
    // copy, which stays valid if the wanted list changes.
    for (const auto& membership : std::vector(desiredChatRooms_)) joins.push_back(BeginJoinRoom(membership));
    for (const auto& join : joins) co_await join;
    if (isRenewed && IsConnected()) OnConnectionRenewed.Raise();
}

// The result is taken whenever it comes: after an outage the server is slow to answer.
QCoro::Task<> ChatManager::BeginJoinRoom(ChatRoomMembership membership) {
    // Only the absence of a reply matters here. Its content goes to ProcessJoinResult through
    // OnMessageReceived, which the client raises before it completes the request.
    if (!co_await client_->PostRequest(JoinChatRoomCommand(membership)))
        log.Error("Parse error or timeout happened when joining a chat room message");
}

void ChatManager::ProcessJoinResult(ChatRoomJoinResultMessage result) {
    if (!result.successful) return log.Error("Process join result - result was not successful");
    const std::string roomId = result.roomId;
    if (!IsWanted(roomId) || !joinedRooms_.insert(roomId).second)
        return;  // left meanwhile, or asked for twice
    // Hands over the messages that came before this room was built; the lookup makes an empty list
    // if there were none, and the next line removes the entry either way. The id was copied above
    // because result is moved from here.
    const auto room = std::make_shared<ChatRoom>(std::move(result), *this, orphanedMessages_[roomId]);
    orphanedMessages_.erase(roomId);

    // A replacement takes the old room's place in the list, so a reconnect does not change the
    // order that GetFirstRoomByType goes by.
    const auto earlier = std::ranges::find(loadedChatRooms_, roomId, &ChatRoom::RoomId);
    if (earlier == loadedChatRooms_.end()) loadedChatRooms_.push_back(room);
    else *earlier = room;
    // Has to wait until the room is built, since its loaded messages show which of the player's
    // own did arrive.
    PostUnheardMessages(*room);
    OnChatRoomLoaded.Raise(room);
}

// The id is a copy because ForgetRoom may drop the room or membership that the caller read it
// from. The room goes at once; when the server's answer calls ForgetRoom again, it finds no room
// and raises nothing.
void ChatManager::LeaveChatRoom(std::string roomId) {
    if (!client_) return;
    if (IsConnected()) client_->PostCommand(LeaveChatRoomCommand(roomId));  // else the next one won't join it
    ForgetRoom(roomId);
}

void ChatManager::Want(const ChatRoomMembership& membership) {
    const auto earlier = std::ranges::find(desiredChatRooms_, membership.roomId, &ChatRoomMembership::roomId);
    if (earlier == desiredChatRooms_.end()) desiredChatRooms_.push_back(membership);
    else *earlier = membership;
}

void ChatManager::ForgetRoom(const std::string& roomId) {
    std::erase_if(desiredChatRooms_, [&](const auto& membership) { return membership.roomId == roomId; });
    ForgetUnheardMessages([&](const auto& message) { return message.roomId == roomId; });
    joinedRooms_.erase(roomId);
    // This shared pointer keeps the room alive for the listeners after it has left the list. They
    // are told last, when FindRoom no longer gives it.
    if (const auto room = FindRoom(roomId)) {
        std::erase(loadedChatRooms_, room);
        OnChatRoomLeft.Raise(room);
    }
}

std::shared_ptr<ChatRoom> ChatManager::FindRoom(const std::string& roomId) const {
    const auto found = std::ranges::find(loadedChatRooms_, roomId, &ChatRoom::RoomId);
    return found == loadedChatRooms_.end() ? nullptr : *found;
}

bool ChatManager::IsWanted(const std::string& roomId) const {
    return std::ranges::count(desiredChatRooms_, roomId, &ChatRoomMembership::roomId) > 0;
}

bool ChatManager::HasJoined(const std::string& roomId) const {
    // joinedRooms_ is cleared when the next connection opens and not when a line breaks, so on its
    // own it would still name rooms of the dead one.
    return IsConnected() && joinedRooms_.contains(roomId);
}

std::shared_ptr<ChatRoom> ChatManager::GetFirstRoomByType(ChatRoomType type) const {
    const auto found = std::ranges::find(loadedChatRooms_, type, &ChatRoom::RoomType);
    return found == loadedChatRooms_.end() ? nullptr : *found;
}

// --- Sending

void ChatManager::Post(const UserChatMessage& message, ChatCommand command) {
    // Only a persistent message in a wanted room can be looked for later in that room's history,
    // so anything else is sent once and not followed. client_ is not tested here; the two senders
    // below do so first.
    if (!message.persists || !IsWanted(message.room)) return client_->PostCommand(std::move(command));
    const bool leavesNow = HasJoined(message.room);
    if (leavesNow) {
        client_->PostCommand(command);
        client_->PingSoon();  // the message shows only once it has come back
    } else {
        ConnectSoon();
    }
    // A message that left now starts with 1 attempt, one that waits for its room with 0;
    // PostUnheardMessages sends the latter once the join succeeds. The post above took a copy of
    // the command because the list needs its own.
    unheardMessages_.push_back({message.uniqueId, message.room, std::move(command), leavesNow ? 1 : 0});
    KeepUnheardMessages();
}

// The game may end or start anew before the line is back.
void ChatManager::KeepUnheardMessages() const {
    Json messages = Json::array();
    for (const UnheardMessage& message : unheardMessages_)
        messages.push_back({{"UniqueId", message.uniqueId},
                            {"RoomId", message.roomId},
                            {"CommandType", message.command.commandType},
                            {"Payload", message.command.payload},
                            {"TimesPosted", message.timesPosted}});
    DevicePreferences::Set(UnheardMessagesKey, ToWireText(messages));
}

void ChatManager::FindUnheardMessages() {
    const Json messages = TryParseJson(DevicePreferences::Get(UnheardMessagesKey, "[]"));
    if (!messages.is_array()) return;
    for (const Json& message : messages) {
        const std::string roomId = SafeGetString(message, "RoomId");
        if (!IsWanted(roomId)) continue;
        // Scope and target are not stored, as they follow from the room. The command gets a new
        // request id, while the unique id must stay the same, for it is what shows that the
        // message has arrived.
        unheardMessages_.push_back({SafeGetString(message, "UniqueId"), roomId,
                                    {SafeGetString(message, "CommandType"), ChatScope::Room,
                                     ObjectAt(message, "Payload"), roomId},
                                    SafeGetInt(message, "TimesPosted")});
    }
}

void ChatManager::ForgetUnheardMessages(const std::function<bool(const UnheardMessage&)>& isDone) {
    if (std::erase_if(unheardMessages_, isDone) > 0) KeepUnheardMessages();
}

// A room keeps only one message of an id, so it does no harm to post one again.
void ChatManager::PostUnheardMessages(const ChatRoom& room) {
    constexpr int MostAttempts = 3;  // the server refuses some without a word
    // Attempts go by joins: a message written while its room was not joined starts at 0, is posted
    // on three joins and dropped on the fourth. One that was posted at once starts at 1 and gets
    // two more.
    ForgetUnheardMessages([&](const UnheardMessage& message) {
        return message.roomId == room.RoomId() &&
               (message.timesPosted >= MostAttempts ||
                std::ranges::count(room.LoadedMessages(), message.uniqueId, &ChatMessage::uniqueId) > 0);
    });
    for (UnheardMessage& message : unheardMessages_) {
        if (message.roomId != room.RoomId()) continue;
        ++message.timesPosted;
        client_->PostCommand(message.command);
    }
    // The raised counts have to be stored, or a restart would begin the attempts anew.
    if (!unheardMessages_.empty()) KeepUnheardMessages();
}

std::string ChatManager::SendUserMessage(const UserChatMessage& message) {
    if (!client_) return {};
    log.Info("Posting ", Redacted(message.text), " to ", message.room);
    Post(message, PostUserChatMessageCommand(message, transport_.Language()));
    CountSent(StatsAction::chat_send_message, FindRoom(message.room).get(), message.text);
    return message.uniqueId;
}

std::string ChatManager::SendLocalizedTypedUserMessage(const schema::LocalizationBlob& locBlob,
                                                       UserChatMessage message) {
    if (!client_) return {};
    CountSent(StatsAction::chat_send_canned_message, FindRoom(message.room).get(), message.text,
              message.messageSubType);
    if (message.text.empty()) message.text = Loc::alize(locBlob);
    log.Info("Posting ", Redacted(message.text), " to ", message.room);
    Post(message, PostUserLocalizedTypedChatMessageCommand(message, transport_.Language(), locBlob));
    return message.uniqueId;
}

void ChatManager::SendTestMessage() {
    log.Error("Starting test message send");
    for (const auto& room : loadedChatRooms_) room->SendTestMessage();
}

// --- Receiving

// Pongs and presence responses go to the requests that wait for them.
void ChatManager::OnMessageReceived(const ChatSocketMessage& message) {
    if (const auto* join = std::get_if<ChatRoomJoinResultMessage>(&message)) ProcessJoinResult(*join);
    if (const auto* posted = std::get_if<NewMessage>(&message)) ReceiveNewMessage(posted->message);
    if (const auto* update = std::get_if<PresenceUpdateMessage>(&message)) ProcessPresenceUpdate(*update);
    if (const auto* left = std::get_if<LeaveRoomResultMessage>(&message)) ForgetRoom(left->roomId);
    // ForgetRoom also takes the room off the wanted list, so the next connection does not try to
    // join it again.
    if (const auto* kick = std::get_if<KickedFromRoomMessage>(&message)) ForgetRoom(kick->roomId);
}

void ChatManager::ReceiveNewMessage(const ChatMessage& message) {
    switch (message.messageType) {
        case ChatMessageType::UserMessage:
        case ChatMessageType::UserLocalizedTypedMessage: return ReceiveNewUserMessage(message);
        case ChatMessageType::TeamUpdate: return ReceiveNewTeamUpdateMessage(message);
        case ChatMessageType::DataUpdate: return ReceiveDataUpdateMessage(message);
        case ChatMessageType::PresenceUpdate:
        case ChatMessageType::RequestUpdate:
        case ChatMessageType::GamePlayUpdate: break;
    }
    log.Error("Unsupported message type ", EnumText(message.messageType));
}

void ChatManager::ReceiveNewUserMessage(const ChatMessage& message) {
    // When the player's own message has come back it need not be posted again, and this holds even
    // when its room is not loaded.
    ForgetUnheardMessages([&](const auto& mine) { return mine.uniqueId == message.uniqueId; });
    // Without a room the message is only kept for the coming one. With a room from an earlier
    // connection it is both kept and shown now. Once joined it goes to the room alone.
    const auto room = FindRoom(message.roomId);
    // The join under way will replace the room, and its history may lack this message.
    if (!room || !joinedRooms_.contains(message.roomId)) orphanedMessages_[message.roomId].push_back(message);
    if (!room)
        return log.Info(
            "Received a message for a chat room we don't appear to be in - this will be moved into orphaned "
            "messages");
    CountReceived(*room, message);
    room->ReceiveMessage(message);
}

void ChatManager::ReceiveNewTeamUpdateMessage(const ChatMessage& message) {
    if (const auto room = FindRoom(message.roomId)) return room->ReceiveMessage(message);
    log.Info(
        "Received a message for a team update for a room we don't appear to be in - this will be dropped on "
        "the floor for now");
}

void ChatManager::ReceiveDataUpdateMessage(const ChatMessage& message) {
    for (const auto subject :
         {DataUpdateSubject::Team, DataUpdateSubject::TeamRequest, DataUpdateSubject::Match}) {
        if (NameOf(subject) != message.subject) continue;
        if (subject == DataUpdateSubject::TeamRequest) log.Info("Got a team request update!");
        if (subject == DataUpdateSubject::Match) log.Info("Got a match request update!");
        return OnDataUpdate.Raise(subject, message);
    }
    log.Error("Got request to update data on unknown data type ", Redacted(message.subject));
}

// --- Presence

QCoro::Task<std::optional<PresenceMap>> ChatManager::DoPresenceSubscribe(
    std::vector<std::int64_t> playerIds) {
    if (!client_) co_return std::nullopt;
    // Marks unknown players as offline but leaves known ones as they are. If no usable reply
    // comes, these entries remain.
    for (const std::int64_t id : playerIds) presencePlayers_.try_emplace(id, false);
    const auto reply = co_await client_->PostRequest(SubscribeForPresenceCommand(playerIds));
    const auto* response = reply ? std::get_if<PresenceResponseChatMessage>(&*reply) : nullptr;
    if (!response) co_return std::nullopt;

    for (const auto& [id, isOnline] : response->presenceMap) presencePlayers_[id] = isOnline;
    OnPresenceSubscriptionChanged.Raise();
    co_return response->presenceMap;
}

bool ChatManager::IsPlayerOnline(std::int64_t playerId) const {
    const auto known = presencePlayers_.find(playerId);
    return known != presencePlayers_.end() && known->second;
}

void ChatManager::ProcessPresenceUpdate(const PresenceUpdateMessage& update) {
    if (update.roomId.empty()) {
        const auto [known, isNew] = presencePlayers_.try_emplace(update.playerId, update.hasJoined);
        // A new entry already holds the value. For a known one, exchange stores it and gives back
        // the old: offline to online raises the event, a second online does not.
        if (isNew || std::exchange(known->second, update.hasJoined) != update.hasJoined)
            OnPresenceChanged.Raise(update.playerId, update.hasJoined);
    } else if (const auto room = FindRoom(update.roomId)) {
        room->ReceivePresenceUpdate(update);
    } else {
        log.Error("Received a presence update for a room we were not currently in, dropping it on the floor");
    }
}

}
