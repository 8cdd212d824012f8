#pragma once

#include <QCoroTask>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/subscription.h"
#include "runtime/clock/update_manager.h"
#include "runtime/network/back_off.h"
#include "runtime/tasks/tasks.h"
#include "services/social/chat/chat_commands.h"
#include "services/social/chat/chat_socket_messages.h"

class QWebSocket;

namespace Zedoza::Services::Social {

// The one connection to the chat server. It keeps itself alive, gives up a line that has gone silent, and
// comes back when it breaks; it knows no rooms.
class ChatClient : public Game::IUpdateable {
public:
    explicit ChatClient(std::string url);  // connects at once; the address's query holds a token
    ~ChatClient() override;

    bool IsConnected() const { return isConnected_ && !isClosing_; }  // a command would leave at once
    bool IsAwaitingReply() const;           // to its handshake, or to a request on this connection
    std::string_view SocketStatus() const;  // for display

    // Without a connection the command waits for the next one.
    void PostCommand(ChatCommand command);
    void ConnectSoon() { attempts_.Note(true); }  // somebody waits for it
    void PingSoon() { lastPingSent_ = Never; }    // somebody waits for what was sent
    // Nothing when no reply came within ten seconds.
    QCoro::Task<std::optional<ChatSocketMessage>> PostRequest(ChatCommand command);

    Subscribers<> OnConnected;                                // before the waiting commands leave
    Subscribers<const ChatSocketMessage&> OnMessageReceived;  // before a request goes on with its reply
    Subscribers<const PongChatMessage&, TimeSpan> OnPong;     // with the time there and back

    void Update() override;
    float UpdateFrequencySeconds() const override { return 0; }

private:
    using Reply = CompletionSource<std::optional<ChatSocketMessage>>;
    struct Request {
        Reply reply;
        bool isOnTheWire = false;  // it was sent, and that connection still stands
    };
    static constexpr double Never = std::numeric_limits<double>::lowest();

    void Connect();
    void GiveUp();
    QCoro::Task<> Ping();
    void OnSocketOpened();
    void OnSocketClosed(int status);
    void OnFrameReceived(std::string_view frame);

    std::string url_;
    std::unique_ptr<QWebSocket> socket_;  // from the start of an attempt to the end of its connection
    bool isConnected_ = false;
    bool isClosing_ = false;  // in good order
    bool hasHeard_ = false;   // anything on this connection
    bool isPingActive_ = false;
    double lastPingSent_ = Never;  // seconds since start
    double connectingSince_ = Never;
    int handshakes_ = 0;  // begun since the last one that succeeded
    Game::BackOff attempts_;
    std::map<std::string, Request> pendingRequests_;  // by request id
    std::vector<ChatCommand> queuedCommands_;
};

}
