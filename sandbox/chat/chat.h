#pragma once

#include <map>
#include <set>
#include <string>

#include "sandbox/chat/socket_server.h"
#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// What is said over the sockets: who is online, who is in which room, and what each of them must hear.
// What it borrows must outlive it.
class Chat {
public:
    Chat(Database& db, const Site& site, SocketServer& sockets);

    void Open(SocketId socket, const std::string& gameSessionToken);
    void Receive(SocketId socket, const std::string& frame);  // drops what it cannot read
    void Close(SocketId socket);

    void Deliver(const Push& push);
    void HangUp();

private:
    // A player has one for each running client.
    struct Connection {
        SocketId socket;
        PlayerId player;
        std::map<std::string, std::string> rooms = {};  // with the "GameMeta" of the join
        std::set<PlayerId> personsOfInterest = {};
    };
    struct Command {
        Connection& from;
        std::string requestId;
        Fields payload;
    };

    void Ping(const Command& command);
    void RegisterForPresence(const Command& command);
    void JoinRoom(const Command& command);
    void LeaveRoom(const Command& command);
    void PostUserMessage(const Command& command) { Post(command, "UserMessage", ""); }
    void PostLocalizedMessage(const Command& command);
    void Post(const Command& command, const char* messageType, const std::string& locBlob);
    bool IsTooFast(PlayerId writer);  // counts this message

    void Leave(Connection& connection, const std::string& room);
    // In these two an empty room stands for the whole server.
    bool IsPresent(PlayerId player, const std::string& room) const;
    void AnnouncePresence(PlayerId player, const std::string& room, const std::string& gameMeta = "");

    void Send(const Connection& to, const std::string& messageType, const Json& payload,
              const std::string& requestId = "");

    Database& db_;
    const Site& site_;
    SocketServer& sockets_;
    std::map<SocketId, Connection> connections_;
    std::int64_t minute_ = 0;
    std::map<PlayerId, int> postsThisMinute_;
};

}
