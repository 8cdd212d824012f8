#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "services/social/chat/chat_records.h"

// What the chat server says to the game.
namespace Zedoza::Services::Social {

using PresenceMap = std::map<std::int64_t, bool>;  // by player id: whether they are online

struct PongChatMessage {
    std::int32_t ccu = 0;  // players online
};

struct ChatRoomJoinResultMessage {
    std::string roomId;
    bool successful = false;
    std::int32_t errorCode = 0;
    ChatRoomType roomType = ChatRoomType::Public;
    std::vector<OnlineUser> otherPlayers;
    std::vector<ChatMessage> history;  // oldest first
};

struct NewMessage {
    ChatMessage message;
};

struct LeaveRoomResultMessage {
    std::string roomId;
};

struct KickedFromRoomMessage {
    std::string roomId;
};

struct PresenceUpdateMessage {
    std::string roomId;  // empty: the player came to or left the game
    std::int64_t playerId = 0;
    bool hasJoined = false;
    std::string presenceMeta;
};

struct PresenceResponseChatMessage {
    PresenceMap presenceMap;
};

using ChatSocketMessage =
    std::variant<PongChatMessage, ChatRoomJoinResultMessage, NewMessage, LeaveRoomResultMessage,
                 KickedFromRoomMessage, PresenceUpdateMessage, PresenceResponseChatMessage>;

// One frame.
struct ServerChatEnvelope {
    std::string requestId;  // of the command that it answers; empty for a push
    ChatSocketMessage message;

    // Logs what is wrong with a frame that can't be used.
    [[nodiscard]] static std::optional<ServerChatEnvelope> Parse(std::string_view frame);
};

}
