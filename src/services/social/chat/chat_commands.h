#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/guid.h"
#include "services/social/chat/chat_records.h"

// What the game says to the chat server.
namespace Zedoza::Services::Social {

NAMED_ENUM(ChatScope, Self, Region, Room)

struct ChatCommand {
    std::string commandType;
    ChatScope scope = ChatScope::Self;
    Json payload = Json::object();
    std::string target = {};
    std::string requestId = NewGuid();  // its reply repeats it

    std::string Serialize(DateTime sentOn) const;  // one frame
};

// A message on its way to a room.
struct UserChatMessage {
    std::string text;
    std::string room;
    std::string format = {};
    bool persists = true;  // in the room's history
    bool shouldCensor = true;
    std::string messageSubType = {};  // the name of a ChatMessageSubType
    std::string uniqueId = NewGuid();
};

ChatCommand PingChatCommand();
ChatCommand SubscribeForPresenceCommand(const std::vector<std::int64_t>& personsOfInterest);
ChatCommand JoinChatRoomCommand(const ChatRoomMembership& membership);
ChatCommand LeaveChatRoomCommand(const std::string& roomId);
ChatCommand PostUserChatMessageCommand(const UserChatMessage& message, const std::string& language);
ChatCommand PostUserLocalizedTypedChatMessageCommand(const UserChatMessage& message,
                                                     const std::string& language,
                                                     const schema::LocalizationBlob& locBlob);

}
