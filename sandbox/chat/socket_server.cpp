/*
 * Runs a secure WebSocket server on a thread with its own event loop. Start launches the thread
 * and waits until it knows the port; after that Send and Close queue their work to it, and the
 * listener's functions are called on it. Sockets are known outside by id alone, since the Qt
 * objects may be used just in their own thread.
 */
#include "sandbox/chat/socket_server.h"

#include <QSslKey>
#include <QThread>
#include <QUrlQuery>
#include <QWebSocket>
#include <QWebSocketServer>
#include <future>
#include <map>

#include "common/files/game_file.h"
#include "common/texts/qt_text.h"

namespace Zedoza::Sandbox {

QSslConfiguration ServerTls(const std::filesystem::path& certificate) {
    const auto pem = QByteArray::fromStdString(GameFile::ReadAllText(certificate));
    QSslConfiguration tls;
    tls.setLocalCertificate(QSslCertificate(pem));
    tls.setPrivateKey(QSslKey(pem, QSsl::Ec));
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);  // clients bring a token, no certificate
    return tls;
}

// The QThread object belongs to the thread that made it, whereas the server and its sockets live
// in run().
class SocketServer::Thread : public QThread {
public:
    Thread(const std::filesystem::path& certificate, Listener listener)
        : tls_(ServerTls(certificate)), listener_(std::move(listener)) {}

    // Waits until run() has deleted its sockets, because it uses the members that are destroyed
    // next.
    ~Thread() override {
        quit();
        wait();
    }

    // 0 if it cannot listen.
    int Listen(int wantedPort) {
        // Set before start(), as run() reads it. The promise can be fulfilled once, so Listen may
        // be called once.
        wantedPort_ = wantedPort;
        std::future<int> port = port_.get_future();
        start();
        return port.get();
    }

    // Looks the socket up when the action runs, not when it is queued, so an action for a socket
    // that has closed meanwhile does nothing. Needs server_, hence Listen must have returned
    // before.
    void WithSocket(SocketId id, std::function<void(QWebSocket&)> action) {
        const auto act = [this, id, action] {
            if (const auto socket = sockets_.find(id); socket != sockets_.end()) action(*socket->second);
        };
        QMetaObject::invokeMethod(server_, act, Qt::QueuedConnection);
    }

private:
    // The server is created here and not in the constructor, so that its events are handled in
    // this thread.
    void run() override {
        QWebSocketServer server({}, QWebSocketServer::SecureMode);
        server.setSslConfiguration(tls_);
        server_ = &server;
        connect(&server, &QWebSocketServer::newConnection, &server, [this] {
            while (QWebSocket* socket = server_->nextPendingConnection()) Accept(socket);
        });
        // If the second attempt fails too, serverPort() answers 0, which Start turns into an
        // exception.
        if (!server.listen(QHostAddress::LocalHost, wantedPort_)) server.listen(QHostAddress::LocalHost);
        port_.set_value(server.serverPort());

        exec();
        // The signals are disconnected first, so deleting a socket doesn't report it as closed: at
        // shutdown the listener hears nothing.
        for (const auto& [id, socket] : std::exchange(sockets_, {})) {
            socket->disconnect(&server);
            delete socket;
        }
    }

    void Accept(QWebSocket* socket) {
        constexpr int maxMessageBytes = 64 << 10;
        socket->setMaxAllowedIncomingFrameSize(maxMessageBytes);
        socket->setMaxAllowedIncomingMessageSize(maxMessageBytes);
        // Qt would cut a long text within a letter, and clients that read frame by frame would hang up.
        socket->setOutgoingFrameSize(QWebSocket::maxOutgoingFrameSize());

        // Ids count from 1 and are not used again, so a late action can't hit a newer socket.
        const SocketId id{++accepted_};
        sockets_[id] = socket;
        connect(socket, &QWebSocket::textMessageReceived, server_,
                [this, id](const QString& text) { listener_.received(id, text.toStdString()); });
        // The socket is sending this very signal, so it is deleted later, from the event loop.
        connect(socket, &QWebSocket::disconnected, server_, [this, id, socket] {
            if (!sockets_.erase(id)) return;
            socket->deleteLater();
            listener_.closed(id);
        });
        // Comes last, so that the listener can already send to the socket or close it.
        listener_.opened(id, QUrlQuery(socket->requestUrl()).queryItemValue("token").toStdString());
    }

    QSslConfiguration tls_;
    Listener listener_;
    int wantedPort_ = 0;
    std::promise<int> port_;
    QWebSocketServer* server_ = nullptr;  // lives in run()
    std::map<SocketId, QWebSocket*> sockets_;
    std::int64_t accepted_ = 0;
};

SocketServer::SocketServer(const std::filesystem::path& certificate, Listener listener)
    : thread_(std::make_unique<Thread>(certificate, std::move(listener))) {}

SocketServer::~SocketServer() = default;

int SocketServer::Start(int wantedPort) {
    const int port = thread_->Listen(wantedPort);
    if (port == 0) throw std::runtime_error("The sandbox finds no free port for chat");
    return port;
}

void SocketServer::Send(SocketId socket, const std::string& text) {
    thread_->WithSocket(socket, [text](QWebSocket& to) { to.sendTextMessage(ToQt(text)); });
}

void SocketServer::Close(SocketId socket) {
    thread_->WithSocket(socket, [](QWebSocket& to) { to.close(); });
}

}
