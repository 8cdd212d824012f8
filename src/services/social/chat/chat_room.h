#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <unordered_set>
#include <vector>

#include "common/subscription.h"
#include "services/social/chat/chat_socket_messages.h"

namespace Zedoza::Services::Social {

class ChatManager;

struct TeamPresenceUpdate {
    std::string roomId;
    std::int64_t playerId = 0;
    bool hasJoined = false;
};

// A room as one join found it, and what happened in it since. Each new connection brings a new object: listen
// to ChatManager::OnChatRoomLoaded.
class ChatRoom {
public:
    // The orphans are messages that came before the result. Nothing may be sent once the manager is gone.
    ChatRoom(ChatRoomJoinResultMessage result, ChatManager& manager, const std::vector<ChatMessage>& orphans);

    const std::string& RoomId() const { return roomId_; }
    ChatRoomType RoomType() const { return roomType_; }

    const std::vector<ChatMessage>& LoadedMessages() const { return loadedMessages_; }  // oldest first
    Subscribers<const ChatMessage&> OnNewMessageReceived;

    const std::map<std::int64_t, OnlineUser>& PlayersCurrentlyHere() const { return playersHere_; }
    bool IsPlayerOnline(std::int64_t playerId) const { return playersHere_.contains(playerId); }
    Subscribers<const TeamPresenceUpdate&> OnPresenceChanged;

    // The player's own message shows once the server has sent it back.
    void SendUserMessage(std::string text);
    // Waits for chat about purchases.
    void SendUserMessageWithSubType(std::string text, ChatMessageSubType subType);
    void SendLocalizedTypedUserMessage(const schema::LocalizationBlob& locBlob, ChatMessageSubType subType);
    void SendTestMessage();
    void LeaveChatRoom();

    // From the manager.
    void ReceiveMessage(const ChatMessage& message);  // once for each id
    void ReceivePresenceUpdate(const PresenceUpdateMessage& update);

private:
    ChatManager& manager_;
    std::string roomId_;
    ChatRoomType roomType_;
    std::vector<ChatMessage> loadedMessages_;
    std::unordered_set<std::string> messageIds_;
    std::map<std::int64_t, OnlineUser> playersHere_;
};

}
