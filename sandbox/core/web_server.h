#pragma once

#include <filesystem>
#include <functional>
#include <memory>

#include "sandbox/core/http.h"

namespace Zedoza::Sandbox {

// HTTPS on loopback. Requests are answered in several threads at once.
class WebServer {
public:
    static constexpr std::size_t MaxBodyLength = 4 << 20;  // also once it is decompressed

    // The file holds the certificate and its key.
    WebServer(const std::filesystem::path& certificate, std::function<HttpReply(const HttpRequest&)> answer);
    ~WebServer();  // waits for the answers that are under way, and for nobody else

    // Port 0 takes any free one. Answers the port, or 0 if it is taken.
    int Bind(int port);
    void Start();

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation_;
};

}
