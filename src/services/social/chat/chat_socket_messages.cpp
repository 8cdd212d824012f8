/*
 * Turns one text frame from the chat server into a typed message. The envelope names a message
 * type, which picks a reader from a table; the reader then fills the matching struct of the
 * variant from the payload, or refuses it. No state is kept between frames, so a bad one costs
 * only itself.
 */
#include "services/social/chat/chat_socket_messages.h"

#include <algorithm>

#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.ServerChatEnvelope");

using Read = std::optional<ChatSocketMessage>;

Read ReadPong(const Json& payload) { return PongChatMessage{SafeGetInt(payload, "CCU")}; }

Read ReadJoinResult(const Json& payload) {
    const std::string typeName = SafeGetString(payload, "RoomType");
    // Needed for a failed join too: without a known room type the result is refused, whatever it
    // says about success.
    if (typeName.empty()) return Refuse(log, "Room type was not present");
    const auto type = ParseEnum<ChatRoomType>(typeName);
    if (!type) return Refuse(log, "Unknown room message type ", Redacted(typeName));

    ChatRoomJoinResultMessage result{.roomId = SafeGetString(payload, "RoomId"),
                                     .successful = SafeGetBool(payload, "Successful"),
                                     .errorCode = SafeGetInt(payload, "ErrorCode"),
                                     .roomType = *type,
                                     .otherPlayers = ParseEach<OnlineUser>(payload, "OtherPlayers"),
                                     .history = ParseEach<ChatMessage>(payload, "History")};
    if (result.successful) log.Info("Room joined successfully ", Redacted(result.roomId));
    // A failed join is returned like a successful one, with its error code, and it is up to the
    // receiver to look at the flag.
    return result;
}

Read ReadNewMessage(const Json& payload) {
    auto message = ChatMessage::Parse(payload);
    // Nothing is logged here, since ChatMessage::Parse has already given its reason.
    if (!message) return {};
    return NewMessage{std::move(*message)};
}

Read ReadLeaveResult(const Json& payload) {
    const std::string roomId = SafeGetString(payload, "RoomId");
    if (roomId.empty()) return Refuse(log, "Failed to parse leave room result - no message id was present");
    return LeaveRoomResultMessage{roomId};
}

Read ReadKick(const Json& payload) {
    // Comes before the payload is checked, so the log shows the kick even when the room id is
    // missing.
    log.Error("GOT KICKED!");
    const std::string roomId = SafeGetString(payload, "RoomId");
    if (roomId.empty()) return Refuse(log, "Failed to parse kicked from room - no message id was present");
    return KickedFromRoomMessage{roomId};
}

Read ReadPresenceUpdate(const Json& payload) {
    const PresenceUpdateMessage update{.roomId = SafeGetString(payload, "RoomId"),
                                       .playerId = SafeGetLong(payload, "PlayerId"),
                                       .hasJoined = SafeGetBool(payload, "Joined"),
                                       .presenceMeta = SafeGetString(payload, "GameMeta")};
    // An empty room id is no reason to refuse, as it has a meaning of its own here.
    if (update.playerId < 0) return Refuse(log, "Failed to parse presence update - no player id");
    return update;
}

Read ReadPresenceResponse(const Json& payload) {
    // Both lists are required, so that half an answer isn't taken for a full one.
    if (!SafeGetList(payload, "OnlineUsers")) return Refuse(log, "Failed to parse online players");
    if (!SafeGetList(payload, "OfflineUsers")) return Refuse(log, "Failed to parse offline players");
    PresenceResponseChatMessage response;
    for (const std::int64_t id : SafeGetPidList(payload, "OnlineUsers")) response.presenceMap[id] = true;
    // Written second, so offline wins for an id in both lists: 7 and 9 online with 9 offline gives
    // 7 true and 9 false.
    for (const std::int64_t id : SafeGetPidList(payload, "OfflineUsers")) response.presenceMap[id] = false;
    return response;
}

struct PayloadReader {
    std::string_view messageType;
    std::string_view what;  // for the log
    Read (*read)(const Json& payload);
};

// The names must match the server's exactly. A new kind of message needs a row here, a reader, and
// a struct in the ChatSocketMessage variant.
constexpr PayloadReader PayloadReaders[] = {
    {"Pong", "pong message?", ReadPong},
    {"RoomJoinResult", "room join result?", ReadJoinResult},
    {"NewMessage", "new message?", ReadNewMessage},
    {"LeaveRoomResult", "leave room result?", ReadLeaveResult},
    {"KickedFromRoom", "kick message", ReadKick},
    {"PresenceUpdate", "presence update?", ReadPresenceUpdate},
    {"PresenceResponse", "presence response?", ReadPresenceResponse},
};

std::optional<Json> ParseObject(std::string_view text, std::string_view what) try {
    Json value = ParseJson(text);
    // The readers look fields up by name, so valid JSON that is a list or a bare number is refused
    // as well.
    if (!value.is_object()) return Refuse(log, "Non object returned for ", what);
    return std::make_optional(std::move(value));
} catch (const JsonError& error) {
    // Turns a parse error into an empty result, so malformed text ends as a refusal and not as an
    // exception in the caller.
    return Refuse(log, "Caught parse exception for message ", error.what());
}

}

std::optional<ServerChatEnvelope> ServerChatEnvelope::Parse(std::string_view frame) {
    const auto envelope = ParseObject(frame, "chat message?");
    if (!envelope) return Refuse(log, "Failed to parse server chat env ", Redacted(frame));

    const std::string type = SafeGetString(*envelope, "MessageType");
    const auto reader = std::ranges::find(PayloadReaders, type, &PayloadReader::messageType);
    if (reader == std::end(PayloadReaders))
        return Refuse(log, "Unknown message type received ", Redacted(type));

    // The payload is JSON text inside a JSON string, hence the second parse. A frame of type Pong
    // whose Payload is the text {"CCU":12} ends as a PongChatMessage with ccu 12.
    const auto payload = ParseObject(SafeGetString(*envelope, "Payload"), reader->what);
    Read message = payload ? reader->read(*payload) : std::nullopt;
    // Reached by unreadable payloads and by refusing readers alike, after their own log line. The
    // type can be logged in full because it equals a name in the table.
    if (!message) return Refuse(log, "Failed parsing payload for message type ", type);
    return ServerChatEnvelope{SafeGetString(*envelope, "RequestId"), std::move(*message)};
}

}
