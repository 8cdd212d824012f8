#pragma once

#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>

#include "common/files/json.h"

class QWebSocket;

namespace Zedoza::Sandbox {

class Server;

// Another player, with an account of its own, who speaks to a real sandbox as the game does and does what a
// test tells it. Each call waits for its answer and throws if none comes.
//
//     Peer bob(server, "Bob");
//     const Json team = bob.Post("Team/Join", {{"TeamId", id}});
//     bob.JoinRoom(team["ChatRoom"]);
//     bob.Say("Hello");
//     bob.Hear("NewMessage", {{"Text", "Hello Bob"}});
class Peer {
public:
    explicit Peer(const Server& server, const std::string& screenName = "");
    Peer(std::string host, std::filesystem::path authority, const std::string& screenName = "");
    ~Peer();

    std::int64_t Id() const { return id_; }

    // A social action such as "UpdateMeta" or "Team/Create"; the members follow the common ones.
    Json Post(const std::string& action, const Json& members = Json::object());
    // The last request once more, as after a lost reply.
    Json Repeat() const;
    Json Init();

    // An action of another service, with the session's tokens: "/Storage?Action=GenerateSignedUrl".
    Json PostTo(const std::string& address, const Json& members = Json::object());
    void UploadPicture(const std::string& bytes);

    // Chat connects when it is first needed, and again after it has been lost.
    Json Ask(const std::string& commandType, const Json& payload = Json::object());
    Json JoinRoom(const Json& membership);
    void Say(const std::string& text, const Json& members = Json::object());  // in the room joined last
    void SendFrame(const std::string& text);
    void Disconnect();

    // Waits for a push whose payload has these members, and takes it.
    Json Hear(const std::string& messageType, const Json& members = Json::object());
    // The payloads of all pushes that the server has sent so far and Hear has not taken.
    std::vector<Json> Unheard();

    // What a cheat would change.
    Json session;
    std::string signingText;

private:
    struct Request {
        std::string address, body, signature;
    };

    void Connect();
    void Send(const std::string& commandType, const Json& payload, const std::string& requestId = "");
    Json TakeFrame(const std::function<bool(const Json&)>& isWanted, const std::string& wanted);

    std::string host_;
    std::filesystem::path authority_;
    std::int64_t id_ = 0;
    std::string chatAddress_;
    std::string room_;
    Request last_;
    std::deque<Json> frames_;  // with their payloads decoded
    std::unique_ptr<QWebSocket> socket_;
};

// Whether the object has all these members, and maybe more.
bool Has(const Json& object, const Json& members);

}
