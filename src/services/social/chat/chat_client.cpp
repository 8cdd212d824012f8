/*
 * Runs one web socket and lets callers wait for the reply to a command. Update drives it: it pings
 * an open line, drops a handshake that takes too long, or starts a new attempt once no socket is
 * left. The socket's signals lead to OnSocketOpened, OnFrameReceived and OnSocketClosed, and the
 * last of these resets the flags, the back-off and the request marks in one place. Replies find
 * their request by its id, and a request may outlive the connection on which it was sent.
 */
#include "services/social/chat/chat_client.h"

#include <QPointer>
#include <QWebSocket>
#include <algorithm>
#include <ranges>

#include "common/texts/qt_text.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"

namespace Zedoza::Services::Social {

namespace {

const Logger log("Zedoza.Services.Social.ChatClient");

constexpr double PingFrequencySeconds = 90;
constexpr double ReconnectFrequencySeconds = 10;
constexpr double LongestHandshakeSeconds = 10;
constexpr double SecondAddressSeconds = 40;  // Qt asks a host's first address for 30
constexpr std::chrono::seconds RequestTimeout{10};

// The clock side of PostRequest. The reply is taken by value because the request's entry may be
// erased while this still waits. It runs to its end even when a real reply came first, so the
// source gets a second SetResult and has to bear it.
template <class Reply>
QCoro::Task<> GiveUpInTime(Reply reply) {
    co_await Delay(RequestTimeout);
    reply.SetResult(std::nullopt);
}

}

ChatClient::ChatClient(std::string url) : url_(std::move(url)) {
    Game::UpdateManager::Register(*this);
    Connect();
}

ChatClient::~ChatClient() {
    if (!socket_) return;
    socket_->disconnect();  // its signals
    socket_->close();
}

void ChatClient::Update() {
    if (isConnected_) {
        if (!isPingActive_ && RealTime() - lastPingSent_ >= PingFrequencySeconds)
            TaskExtensions::WrapErrors(Ping());
    } else if (socket_) {
        // Where IPv6 leads nowhere, only a long attempt comes to IPv4. After most changes of network a short
        // one is sooner back.
        const double longest = handshakes_ % 2 == 0 ? SecondAddressSeconds : LongestHandshakeSeconds;
        // Connect raises the count before the attempt: the first has 1 and gets 10 seconds, the
        // second has 2 and gets 40, the third gets 10 again. A handshake that succeeds sets the
        // count back to 0.
        if (RealTime() - connectingSince_ > longest) GiveUp();
    } else if (attempts_.Begin(ReconnectFrequencySeconds)) {
        log.Error("Attempting to connect to ", WithoutQuery(url_));
        Connect();
    }
}

void ChatClient::Connect() {
    connectingSince_ = RealTime();
    ++handshakes_;
    socket_ = std::make_unique<QWebSocket>();
    QWebSocket* const socket = socket_.get();
    socket->setMaxAllowedIncomingFrameSize(MaxJsonBytes);
    socket->setMaxAllowedIncomingMessageSize(MaxJsonBytes);

    QObject::connect(socket, &QWebSocket::connected, [this] { OnSocketOpened(); });
    QObject::connect(socket, &QWebSocket::textMessageReceived,
                     [this](const QString& frame) { OnFrameReceived(frame.toStdString()); });
    QObject::connect(socket, &QWebSocket::binaryMessageReceived,
                     [this](const QByteArray& frame) { OnFrameReceived(frame.toStdString()); });
    QObject::connect(socket, &QWebSocket::aboutToClose, [this] { isClosing_ = true; });
    // An error and a disconnect may both come for one socket. Whichever is first reaches
    // OnSocketClosed, which cuts the signals, so the end is handled once.
    const auto end = [this, socket] {
        if (isClosing_) return OnSocketClosed(socket->closeCode());
        log.Error("Received error ", socket->errorString().toStdString());
        OnSocketClosed(QWebSocketProtocol::CloseCodeAbnormalDisconnection);
    };
    QObject::connect(socket, &QWebSocket::disconnected, end);
    // Qt leaves a socket open after some errors, such as a refused handshake, so each one ends it here.
#if QT_VERSION < QT_VERSION_CHECK(6, 5, 0)
    QObject::connect(socket, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), end);
#else
    QObject::connect(socket, &QWebSocket::errorOccurred, end);
#endif
    socket->open(QUrl(ToQt(url_)));
}

// The system itself may hold on to a dead line for a quarter of an hour, or for ever.
void ChatClient::GiveUp() {
    // Were the signals still on, abort could run the end handler, and the call below would find
    // socket_ empty.
    socket_->disconnect();
    socket_->abort();
    OnSocketClosed(QWebSocketProtocol::CloseCodeAbnormalDisconnection);
}

bool ChatClient::IsAwaitingReply() const {
    if (!isConnected_) return socket_ != nullptr;
    return std::ranges::any_of(pendingRequests_ | std::views::values, &Request::isOnTheWire);
}

std::string_view ChatClient::SocketStatus() const {
    if (!socket_) return "Disconnected";
    if (isClosing_) return "Closing";
    return isConnected_ ? "Open" : "Connecting";
}

void ChatClient::PostCommand(ChatCommand command) {
    if (!IsConnected()) return queuedCommands_.push_back(std::move(command));
    if (const auto pending = pendingRequests_.find(command.requestId); pending != pendingRequests_.end())
        pending->second.isOnTheWire = true;
    socket_->sendTextMessage(ToQt(command.Serialize(DeviceClock::Current().UtcNow())));
}

QCoro::Task<std::optional<ChatSocketMessage>> ChatClient::PostRequest(ChatCommand command) {
    const std::string requestId = command.requestId;
    // The entry has to exist before PostCommand, which marks it as sent. The ten seconds include
    // time in the queue: if the connection takes 12, the caller gets nothing at 10, the command
    // still leaves at 12, and its reply reaches only the subscribers.
    const Reply reply = pendingRequests_[requestId].reply;
    TaskExtensions::WrapErrors(GiveUpInTime(reply));
    PostCommand(std::move(command));
    auto message = co_await reply.Task();
    pendingRequests_.erase(requestId);
    co_return message;
}

QCoro::Task<> ChatClient::Ping() {
    const double sent = lastPingSent_ = RealTime();
    isPingActive_ = true;
    const QPointer<QWebSocket> pinged(socket_.get());
    const auto reply = co_await PostRequest(PingChatCommand());
    isPingActive_ = false;

    const TimeSpan roundTrip = FromSeconds(RealTime() - sent);
    const auto ms = std::chrono::duration_cast<std::chrono::milliseconds>(roundTrip).count();
    if (!reply) {
        log.Error("Ping timed out after ", ms, " ms");
        // The line may have been replaced during the wait, and a new one must not pay for the old
        // one's silence. With both gone the two pointers are null and equal, hence the first test.
        if (pinged && pinged == socket_.get()) GiveUp();
    } else if (const auto* pong = std::get_if<PongChatMessage>(&*reply)) {
        log.Info("Ping returned after ", ms, " ms");
        OnPong.Raise(*pong, roundTrip);
    } else {
        log.Error("Ping returned unknown message type ", reply->index());
    }
}

void ChatClient::OnSocketOpened() {
    isConnected_ = true;
    handshakes_ = 0;
    OnConnected.Raise();
    // The queue is emptied before the loop, so a command that PostCommand puts back goes into the
    // new queue and not the one being walked.
    for (ChatCommand& command : std::exchange(queuedCommands_, {})) PostCommand(std::move(command));
}

void ChatClient::OnSocketClosed(int status) {
    socket_->disconnect();
    socket_.release()->deleteLater();  // we are inside one of its signals
    isConnected_ = isClosing_ = false;
    // A connection that opened but brought no frame is noted as false, just like an attempt that
    // failed.
    attempts_.Note(std::exchange(hasHeard_, false));
    // The client sends none of these again; each waits on for its reply or its timeout.
    for (Request& request : pendingRequests_ | std::views::values) request.isOnTheWire = false;
    if (status != QWebSocketProtocol::CloseCodeNormal) log.Error("Socket was closed unexpectedly ", status);
}

void ChatClient::OnFrameReceived(std::string_view frame) try {
    hasHeard_ = true;
    const auto envelope = ServerChatEnvelope::Parse(frame);
    if (!envelope) return;
    OnMessageReceived.Raise(envelope->message);
    if (const auto pending = pendingRequests_.find(envelope->requestId); pending != pendingRequests_.end())
        pending->second.reply.SetResult(envelope->message);
} catch (const std::exception& error) {  // no listener's error may pass through Qt
    log.Error("Caught error ", error.what());
}

}
