#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "common/files/json.h"
#include "common/texts/named_enum.h"

namespace schema {
class LocalizationBlob;
}

namespace Zedoza::Services::Social {

NAMED_ENUM(ChatMessageType, UserMessage, DataUpdate, PresenceUpdate, TeamUpdate, RequestUpdate,
           GamePlayUpdate, UserLocalizedTypedMessage)
NAMED_ENUM(ChatMessageSubType, None, PurchaseExtraTeamEventScores)
NAMED_ENUM(ChatRoomType, Public, GameRoom, Team, Private)

// What a player wrote, what their game said for them, or the server's word that some data has changed.
struct ChatMessage {
    ChatMessageType messageType = ChatMessageType::UserMessage;
    ChatMessageSubType messageSubType = ChatMessageSubType::None;
    std::string uniqueId;
    std::string roomId;
    std::int64_t sentBy = 0;
    std::int64_t sentOn = 0;  // Unix seconds

    std::string text;  // another player's: show it as plain text
    std::string language;
    std::string format;                                       // empty for what was typed
    std::shared_ptr<const schema::LocalizationBlob> locBlob;  // a canned text; `text` is its translation

    std::string subject;       // of a data update: what has changed
    std::string gameMetaData;  // and which of it

    [[nodiscard]] static std::optional<ChatMessage> Parse(const Json& record);
};

// The right to be in a room. The social service grants it, and the chat server gets it back unchanged.
struct ChatRoomMembership {
    std::string roomId;
    std::int32_t maxHistory = 0;
    std::string signature;
    ChatRoomType roomType = ChatRoomType::Public;
    std::string language;
    std::int64_t createdOn = 0;
    std::string roomName;
    std::string roomSubject;
    std::string gameMetaData;
    bool isCensored = false;

    [[nodiscard]] static std::optional<ChatRoomMembership> Parse(const Json& record);
};

struct OnlineUser {
    std::int64_t playerId = 0;
    std::string gameMeta;

    [[nodiscard]] static std::optional<OnlineUser> Parse(const Json& record);
};

}
