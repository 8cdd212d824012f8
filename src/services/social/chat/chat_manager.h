#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "common/subscription.h"
#include "services/social/chat/chat_commands.h"
#include "services/social/chat/chat_room.h"

namespace Zedoza::Services::Social {

class ChatClient;
class SocialTransport;

// What a data update can be about.
NAMED_ENUM(DataUpdateSubject, Team, TeamRequest, Match)

// The rooms that the player is in, who is online, and the server's word that something has changed.
// While it is disabled, nothing is sent and no request has an answer.
class ChatManager {
public:
    // Disabled until Init. The transport outlives it.
    explicit ChatManager(const SocialTransport& transport);
    ~ChatManager();
    void Init(const Json& initReply);  // begins to connect where the service offers chat

    bool Enabled() const { return client_ != nullptr; }
    bool IsConnected() const;
    void ConnectSoon();  // the player waits for it
    bool IsAwaitingReply() const;
    std::string_view SocketStatus() const;
    std::optional<TimeSpan> LastLatencyReading() const { return lastLatencyReading_; }
    std::int32_t LastCCUCount() const { return lastCcuCount_; }  // players online
    // The line was broken, and its rooms are joined again. What the server told meanwhile was missed.
    Subscribers<> OnConnectionRenewed;

    // --- Rooms. One that was joined is joined again by every new connection, until it is left.
    void JoinRoomIfRequired(const ChatRoomMembership& membership);
    void LeaveChatRoom(std::string roomId);
    std::shared_ptr<ChatRoom> GetFirstRoomByType(ChatRoomType type) const;  // or null
    Subscribers<const std::shared_ptr<ChatRoom>&> OnChatRoomLoaded;
    Subscribers<const std::shared_ptr<ChatRoom>&> OnChatRoomLeft;  // also when put out

    // --- Messages. Both answer the message's id. One that the history will keep is posted until its room has
    // shown it, however often the connection breaks meanwhile, and also by the next run.
    std::string SendUserMessage(const UserChatMessage& message);
    // Each reader sees it in their own language; without a text of its own it carries the sender's too.
    std::string SendLocalizedTypedUserMessage(const schema::LocalizationBlob& locBlob,
                                              UserChatMessage message);
    void SendTestMessage();
    Subscribers<DataUpdateSubject, const ChatMessage&> OnDataUpdate;

    // --- Presence outside rooms. A player counts as offline until the server says otherwise.
    QCoro::Task<std::optional<PresenceMap>> DoPresenceSubscribe(std::vector<std::int64_t> playerIds);
    bool IsPlayerOnline(std::int64_t playerId) const;
    Subscribers<std::int64_t, bool> OnPresenceChanged;
    Subscribers<> OnPresenceSubscriptionChanged;

private:
    struct UnheardMessage {
        std::string uniqueId, roomId;
        ChatCommand command;
        int timesPosted = 0;
    };

    QCoro::Task<> JoinAllRooms();
    QCoro::Task<> BeginJoinRoom(ChatRoomMembership membership);
    void ProcessJoinResult(ChatRoomJoinResultMessage result);
    void Post(const UserChatMessage& message, ChatCommand command);
    void PostUnheardMessages(const ChatRoom& room);
    void ForgetUnheardMessages(const std::function<bool(const UnheardMessage&)>& isDone);
    void KeepUnheardMessages() const;  // on the device
    void FindUnheardMessages();
    void Want(const ChatRoomMembership& membership);
    void ForgetRoom(const std::string& roomId);
    std::shared_ptr<ChatRoom> FindRoom(const std::string& roomId) const;
    bool IsWanted(const std::string& roomId) const;
    bool HasJoined(const std::string& roomId) const;

    void OnMessageReceived(const ChatSocketMessage& message);
    void ReceiveNewMessage(const ChatMessage& message);
    void ReceiveNewUserMessage(const ChatMessage& message);
    void ReceiveNewTeamUpdateMessage(const ChatMessage& message);
    void ReceiveDataUpdateMessage(const ChatMessage& message);
    void ProcessPresenceUpdate(const PresenceUpdateMessage& update);

    const SocialTransport& transport_;
    std::unique_ptr<ChatClient> client_;
    std::vector<Subscription> subscriptions_;
    std::optional<TimeSpan> lastLatencyReading_;
    std::int32_t lastCcuCount_ = 0;
    bool hasConnected_ = false;

    // In the order in which they were first wanted, and first loaded.
    std::vector<ChatRoomMembership> desiredChatRooms_;
    std::vector<std::shared_ptr<ChatRoom>> loadedChatRooms_;
    std::set<std::string> joinedRooms_;                                 // by the latest connection
    std::map<std::string, std::vector<ChatMessage>> orphanedMessages_;  // by room id, until it is joined
    std::vector<UnheardMessage> unheardMessages_;                       // the player's own, oldest first
    PresenceMap presencePlayers_;
};

}
