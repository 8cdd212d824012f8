/*
 * Tracks which player is connected over which socket and in which rooms, and passes presence and
 * messages on to the clients concerned. Open admits a socket with a good session, Receive turns
 * its frames into commands by name, Deliver hands out pushes, and Close or HangUp forgets
 * connections. Presence is not stored but worked out from connections_, so a change is made there
 * first and announced after. Memberships and history lie in the database, through Rooms, and
 * outlive the connections. Nothing here locks, so calls must not overlap.
 */
#include "sandbox/chat/chat.h"

#include <algorithm>

#include "runtime/game_constants.h"
#include "sandbox/chat/rooms.h"
#include "sandbox/core/accounts.h"
#include "sandbox/core/words.h"

namespace Zedoza::Sandbox {

// The 31st post within one minute of the clock is the first to be dropped.
constexpr int MaxPostsPerMinute = 30;  // more than anybody types, and few enough to read

Chat::Chat(Database& db, const Site& site, SocketServer& sockets) : db_(db), site_(site), sockets_(sockets) {
    Rooms::DefineTables(db);
}

// A refused socket never enters connections_, so Receive ignores its frames and Close has nothing
// to announce for it.
void Chat::Open(SocketId socket, const std::string& gameSessionToken) {
    const PlayerId player = Accounts::FindPlayerByToken(db_, gameSessionToken);
    if (site_.behaviour.isDown ||
        Accounts::CheckSession(db_, Accounts::Of(db_, player), site_.time.UnixSeconds()))
        return sockets_.Close(socket);

    // Asked before the connection is added: a second client of a player who is online already must
    // not announce them again.
    const bool wasOnline = IsPresent(player, "");
    connections_.emplace(socket, Connection{socket, player});
    if (!wasOnline) AnnouncePresence(player, "");
}

// The connection is taken out first, so IsPresent sees just the player's other clients. Sockets
// that were refused or hung up on are unknown here and end at the first check.
void Chat::Close(SocketId socket) {
    auto closed = connections_.extract(socket);
    if (!closed) return;
    // Leave erases the map's entry, so it gets a copy of the name and not a reference to the key
    // that disappears.
    Connection& connection = closed.mapped();
    while (!connection.rooms.empty()) Leave(connection, std::string(connection.rooms.begin()->first));
    if (!IsPresent(connection.player, "")) AnnouncePresence(connection.player, "");
}

// Empties connections_ before closing the sockets. When their closing is reported later, Close
// finds nothing, and no flood of presence updates goes out.
void Chat::HangUp() {
    for (const auto& [socket, connection] : std::exchange(connections_, {})) sockets_.Close(socket);
}

// A frame is a JSON object whose "Payload" is itself a JSON text, hence the two parses. Unknown
// sockets, unknown commands and payloads that are no object are dropped without an answer.
// Handlers get the connection by reference and change it in place.
void Chat::Receive(SocketId socket, const std::string& frame) try {
    static const std::map<std::string, void (Chat::*)(const Command&)> commands = {
        {"Ping", &Chat::Ping},
        {"RegisterForPresence", &Chat::RegisterForPresence},
        {"JoinRoom", &Chat::JoinRoom},
        {"LeaveRoom", &Chat::LeaveRoom},
        {"PostUserMessage", &Chat::PostUserMessage},
        {"PostUserLocalizedTypedMessage", &Chat::PostLocalizedMessage},
    };
    const Json whole = TryParseJson(frame);
    const Fields envelope(whole);
    const Json payload = TryParseJson(envelope.String("Payload", frame.size()));
    const auto from = connections_.find(socket);
    const auto command = commands.find(envelope.String("CommandType"));
    if (from == connections_.end() || command == commands.end() || !payload.is_object()) return;
    (this->*command->second)({from->second, envelope.String("RequestId"), Fields(payload)});
} catch (const UnreadableRequest&) {
}

// Reaches each running client of the player. When the push ends a membership, the connection
// leaves the room before it is told, so that no later message of the room follows the notice.
void Chat::Deliver(const Push& push) {
    const bool endsMembership = push.messageType == "LeaveRoomResult" || push.messageType == "KickedFromRoom";
    for (auto& [socket, connection] : connections_) {
        if (connection.player != push.player) continue;
        if (endsMembership) Leave(connection, push.payload.at("RoomId"));
        Send(connection, push.messageType, push.payload);
    }
}

// Counts players, not sockets: two players, one of them with two clients, make a CCU of 2.
void Chat::Ping(const Command& command) {
    std::set<PlayerId> online;
    for (const auto& [socket, connection] : connections_) online.insert(connection.player);
    Send(command.from, "Pong", {{"Payload", ""}, {"CCU", online.size()}}, command.requestId);
}

// Adds to the players this client already follows and answers how they stand now. Later changes
// come as "PresenceUpdate".
void Chat::RegisterForPresence(const Command& command) {
    Json presence = {{"OnlineUsers", Json::array()}, {"OfflineUsers", Json::array()}};
    for (const PlayerId player : command.payload.Numbers("PersonsOfInterest")) {
        command.from.personsOfInterest.insert(player);
        presence[IsPresent(player, "") ? "OnlineUsers" : "OfflineUsers"].push_back(player);
    }
    Send(command.from, "PresenceResponse", presence, command.requestId);
}

// Membership is granted elsewhere; this shows that the client knows its signature and then marks
// the connection as present. Joining again replaces the "GameMeta" and sends the history anew, but
// isn't announced to the others.
void Chat::JoinRoom(const Command& command) {
    const Fields& wish = command.payload;
    const std::string room = wish.String("RoomId"), gameMeta = wish.String("GameMeta", MaxLabelBytes);
    const PlayerId player = command.from.player;
    const Json membership = Rooms::FindMembership(db_, player, room);
    if (membership.is_null() || membership["Signature"] != wish.String("Signature")) {
        Json refusal = Failure(ErrorCode::NotAMember);
        refusal.update({{"RoomId", room}, {"RoomType", wish.String("RoomType")}});
        Send(command.from, "RoomJoinResult", refusal, command.requestId);
        // The client may have been away when it lost the room.
        if (membership.is_null()) Send(command.from, "KickedFromRoom", {{"RoomId", room}});
        return;
    }

    const Json history = Rooms::History(db_, room, wish.Number("MaxHistory"));
    // Must be read before the next line, which makes the player present.
    const bool wasPresent = IsPresent(player, room);
    command.from.rooms[room] = gameMeta;
    std::set<PlayerId> counted;
    Json present = Json::array();  // with the player: clients count who is online by this list
    // A player with several clients in the room is listed once, with the "GameMeta" of the
    // connection that comes first by socket id.
    for (const auto& [socket, other] : connections_)
        if (other.rooms.contains(room) && counted.insert(other.player).second)
            present.push_back({{"PlayerId", other.player}, {"GameMeta", other.rooms.at(room)}});
    Send(command.from, "RoomJoinResult",
         Success({{"RoomId", room},
                  {"RoomType", membership["RoomType"]},
                  {"OtherPlayers", present},
                  {"History", history}}),
         command.requestId);
    if (!wasPresent) AnnouncePresence(player, room, gameMeta);
}

void Chat::LeaveRoom(const Command& command) {
    const std::string room = command.payload.String("RoomId");
    Leave(command.from, room);
    Send(command.from, "LeaveRoomResult", {{"RoomId", room}}, command.requestId);
}

// Censors the texts of a canned message, and answers how long they are together: readers see them in place of
// the message's own text.
static int CensorTexts(Json& blob) {
    if (blob.is_string()) {
        blob = Words::Censored(blob);
        return Words::Length(blob);
    }
    int length = 0;
    if (blob.is_structured())
        for (Json& member : blob) length += CensorTexts(member);
    return length;
}

// Drops the message without an answer if the blob is no JSON object or its texts are too long
// together. Post checks the message's own text separately.
void Chat::PostLocalizedMessage(const Command& command) {
    Json blob = TryParseJson(command.payload.String("LocBlob"));
    if (blob.is_object() && CensorTexts(blob) <= Game::GameConstants::MaxChatMessageLen)
        Post(command, "UserLocalizedTypedMessage", blob.dump());
}

// The sender must have joined the room over this same connection; membership alone is not enough.
// What fails the checks on room, id and length isn't counted against the writer's limit.
void Chat::Post(const Command& command, const char* messageType, const std::string& locBlob) {
    const Fields& post = command.payload;
    const std::string room = post.String("Room"), text = post.String("Text");
    if (!command.from.rooms.contains(room) || post.String("UniqueId").empty() ||
        Words::Length(text) > Game::GameConstants::MaxChatMessageLen)
        return;

    Json message = {{"MessageType", messageType},         {"SentBy", command.from.player},
                    {"SentOn", site_.time.UnixSeconds()}, {"RoomId", room},
                    {"Text", Words::Censored(text)},      {"LocBlob", locBlob}};
    for (const char* passedOn : {"UniqueId", "Language", "Format", "MessageSubType"})
        message[passedOn] = post.String(passedOn, MaxLabelBytes);
    // The order matters: a post over the limit isn't kept. With "Persist", a repeated "UniqueId"
    // is neither kept nor sent out again, though it counts toward the limit.
    if (IsTooFast(command.from.player) || (post.Flag("Persist") && !Rooms::Keep(db_, message))) return;

    // To the sender too, who shows only what comes back.
    for (const auto& [socket, connection] : connections_)
        if (connection.rooms.contains(room)) Send(connection, "NewMessage", message);
}

// Counts by minutes of the clock, not over the last sixty seconds: second 119 belongs to minute 1
// and second 120 to minute 2, where all counts begin again. The count is by player, across their
// clients and rooms, and includes refused posts.
bool Chat::IsTooFast(PlayerId writer) {
    const std::int64_t minute = site_.time.UnixSeconds() / 60;
    if (std::exchange(minute_, minute) != minute) postsThisMinute_.clear();
    return ++postsThisMinute_[writer] > MaxPostsPerMinute;
}

// Does nothing if the connection isn't in the room, and stays silent while another client of the
// player is still there.
void Chat::Leave(Connection& connection, const std::string& room) {
    if (connection.rooms.erase(room) && !IsPresent(connection.player, room))
        AnnouncePresence(connection.player, room);
}

bool Chat::IsPresent(PlayerId player, const std::string& room) const {
    return std::ranges::any_of(connections_, [&](const auto& entry) {
        return entry.second.player == player && (room.empty() || entry.second.rooms.contains(room));
    });
}

// "Joined" is read from connections_ as it is now, so callers add or remove the connection or room
// before they call this. The player's own clients are left out.
void Chat::AnnouncePresence(PlayerId player, const std::string& room, const std::string& gameMeta) {
    const Json update = {
        {"PlayerId", player}, {"Joined", IsPresent(player, room)}, {"RoomId", room}, {"GameMeta", gameMeta}};
    for (const auto& [socket, other] : connections_) {
        const bool cares =
            room.empty() ? other.personsOfInterest.contains(player) : other.rooms.contains(room);
        if (cares && other.player != player) Send(other, "PresenceUpdate", update);
    }
}

// The payload travels as a text within the frame. An empty request id marks what the client has
// not asked for.
void Chat::Send(const Connection& to, const std::string& messageType, const Json& payload,
                const std::string& requestId) {
    const Json frame = {{"RequestId", requestId},
                        {"MessageType", messageType},
                        {"SentOn", site_.time.UnixSeconds()},
                        {"Payload", payload.dump()}};
    sockets_.Send(to.socket, frame.dump());
}

}
