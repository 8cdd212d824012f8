/*
 * Builds commands for the chat server and writes one as the text of a frame. A builder sets the
 * command's name, its scope and a JSON payload, while the request id comes from the default in
 * ChatCommand, so each call makes a new one. The sending time is not part of a command: Serialize
 * receives it, so a command may wait before it leaves.
 */
#include "services/social/chat/chat_commands.h"

#include <google/protobuf/util/json_util.h>

#include "schema/content/localization.pb.h"
#include "services/transport/record_reading.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services::Social {

std::string ChatCommand::Serialize(DateTime sentOn) const {
    // The payload is turned into text first and placed in the outer object as a string, so a
    // reader has to parse twice.
    return ToWireText({{"RequestId", requestId},
                       {"Scope", NameOf(scope)},
                       {"Target", target},
                       {"CommandType", commandType},
                       {"Payload", ToWireText(payload)},
                       {"SentOn", sentOn.UnixSeconds()}});
}

ChatCommand PingChatCommand() { return {"Ping"}; }

ChatCommand SubscribeForPresenceCommand(const std::vector<std::int64_t>& personsOfInterest) {
    return {"RegisterForPresence", ChatScope::Self, {{"PersonsOfInterest", personsOfInterest}}};
}

ChatCommand JoinChatRoomCommand(const ChatRoomMembership& membership) {
    const Json payload = {
        {"RoomId", membership.roomId},           {"MaxHistory", membership.maxHistory},
        {"Signature", membership.signature},     {"RoomType", EnumText(membership.roomType)},
        {"Language", membership.language},       {"RoomName", membership.roomName},
        {"GameMeta", membership.gameMetaData},   {"CreatedOn", membership.createdOn},
        {"RoomSubject", membership.roomSubject}, {"Censored", membership.isCensored}};
    return {"JoinRoom", ChatScope::Region, payload};
}

ChatCommand LeaveChatRoomCommand(const std::string& roomId) {
    return {"LeaveRoom", ChatScope::Region, {{"RoomId", roomId}}};
}

// Both kinds of user message go through here. The room is named twice, in the payload and as the
// target of the command.
static ChatCommand Post(const char* commandType, const UserChatMessage& message, const std::string& language,
                        const std::optional<std::string>& locBlob) {
    Json payload = {{"UniqueId", message.uniqueId},
                    {"Text", message.text},
                    {"Room", message.room},
                    {"Language", language},
                    {"UserMetaData", nullptr},
                    {"Subject", nullptr},
                    {"Format", message.format},
                    {"Persist", message.persists},
                    {"ShouldCensor", message.shouldCensor}};
    // Without a blob the key is left out altogether, unlike UserMetaData and Subject, which go as
    // null.
    if (locBlob) payload["LocBlob"] = *locBlob;
    payload["MessageSubType"] = message.messageSubType;
    return {commandType, ChatScope::Room, payload, message.room};
}

ChatCommand PostUserChatMessageCommand(const UserChatMessage& message, const std::string& language) {
    return Post("PostUserMessage", message, language, {});
}

ChatCommand PostUserLocalizedTypedChatMessageCommand(const UserChatMessage& message,
                                                     const std::string& language,
                                                     const schema::LocalizationBlob& locBlob) {
    // The blob travels as protobuf's JSON text, a string within the payload.
    std::string blobText;
    (void)google::protobuf::util::MessageToJsonString(locBlob, &blobText);
    return Post("PostUserLocalizedTypedMessage", message, language, blobText);
}

}
