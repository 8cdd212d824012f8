#pragma once

#include <QSslConfiguration>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace Zedoza::Sandbox {

// How a server shows the certificate in this file, which also holds its key.
QSslConfiguration ServerTls(const std::filesystem::path& certificate);

enum class SocketId : std::int64_t {};

// Secure WebSockets on loopback, in a thread of its own. It needs a QCoreApplication.
class SocketServer {
public:
    // Called in the server's thread.
    struct Listener {
        std::function<void(SocketId, const std::string& token)> opened;
        std::function<void(SocketId, const std::string& text)> received;
        std::function<void(SocketId)> closed;
    };

    // The file holds the certificate and its key.
    SocketServer(const std::filesystem::path& certificate, Listener listener);
    ~SocketServer();

    // Takes the wanted port if it is free, else any, and answers it. Throws std::runtime_error.
    int Start(int wantedPort);

    // From any thread; they happen in the order of the calls.
    void Send(SocketId socket, const std::string& text);
    void Close(SocketId socket);

private:
    class Thread;
    std::unique_ptr<Thread> thread_;
};

}
