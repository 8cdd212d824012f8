#include "sandbox/core/web_server.h"

#include <future>
#include <httplib.h>
#include <list>
#include <mutex>
#include <set>
#include <thread>

namespace Zedoza::Sandbox {

namespace {

// A client holds its first request back until the handshake's last words are acknowledged, and with nothing
// to answer the system would take 40 ms for that.
void Acknowledge([[maybe_unused]] int socket) {
#ifdef TCP_QUICKACK
    const int yes = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_QUICKACK, &yes, sizeof yes);
#endif
}

// Clients open connections in advance, and the library's threads wait for a request on each, also when it is
// told to stop. It doesn't name its sockets, so they are learnt from OpenSSL.
class OpenConnections {
public:
    void Watch(SSL_CTX* context) {
        SSL_CTX_set_app_data(context, this);
        SSL_CTX_set_info_callback(context, [](const SSL* ssl, int event, int) {
            if (event == SSL_CB_HANDSHAKE_DONE) Acknowledge(SSL_get_fd(ssl));
            if (event != SSL_CB_HANDSHAKE_START) return;
            static_cast<OpenConnections*>(SSL_CTX_get_app_data(SSL_get_SSL_CTX(ssl)))
                ->Add(const_cast<SSL*>(ssl));
        });
    }

    // Replies still go out.
    void StopReading() {
        const std::scoped_lock lock(mutex_);
        isStopped_ = true;
        for (const SSL* ssl : connections_) shutdown(SSL_get_fd(ssl), SHUT_RD);
    }

private:
    void Add(SSL* ssl) {
        // OpenSSL calls this when a connection is freed, before its socket closes.
        static const int slot = SSL_get_ex_new_index(
            0, nullptr, nullptr, nullptr, [](void* freed, void* owner, CRYPTO_EX_DATA*, int, long, void*) {
                if (owner) static_cast<OpenConnections*>(owner)->Remove(static_cast<SSL*>(freed));
            });
        SSL_set_ex_data(ssl, slot, this);
        const std::scoped_lock lock(mutex_);
        connections_.insert(ssl);
        if (isStopped_) shutdown(SSL_get_fd(ssl), SHUT_RD);
    }

    void Remove(const SSL* ssl) {
        const std::scoped_lock lock(mutex_);
        connections_.erase(ssl);
    }

    std::mutex mutex_;
    std::set<const SSL*> connections_;
    bool isStopped_ = false;
};

// A connection holds its thread between requests too, so a few clients would use up a pool.
class ThreadPerConnection : public httplib::TaskQueue {
    // Nothing in older versions of the library; in newer ones, whether the connection is taken.
    using Answer = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

public:
    Answer enqueue(std::function<void()> serve) override {
        threads_.remove_if([](const std::future<void>& thread) {
            return thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        threads_.push_back(std::async(std::launch::async, std::move(serve)));
        return Answer(true);
    }
    void shutdown() override { threads_.clear(); }

private:
    std::list<std::future<void>> threads_;
};

}

class WebServer::Implementation {
public:
    Implementation(const std::filesystem::path& certificate,
                   std::function<HttpReply(const HttpRequest&)> answer)
        : answer_(std::move(answer)), http_(certificate.c_str(), certificate.c_str()) {
        if (!http_.is_valid()) throw std::runtime_error("The sandbox cannot use its certificate");
        connections_.Watch(http_.ssl_context());
        SSL_CTX_set_num_tickets(http_.ssl_context(), 0);  // Qt keeps every one, and uses none
        http_.set_tcp_nodelay(true);
        http_.set_keep_alive_max_count(1000);  // a handshake takes longer than most answers
        http_.new_task_queue = [] { return new ThreadPerConnection; };
        // The library's own choice lets two servers share a port without a word.
        http_.set_socket_options([this](socket_t socket) {
            const int yes = 1;
            setsockopt(listener_ = socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        AddHandlers();
    }

    ~Implementation() {
        if (!thread_.joinable()) return;
        http_.stop();
        connections_.StopReading();
        thread_.join();
    }

    int Bind(int port) {
        const char* loopback = "127.0.0.1";
        if (port == 0) port = std::max(http_.bind_to_any_port(loopback), 0);
        else if (!http_.bind_to_port(loopback, port)) port = 0;
        // The library lets only five connections wait; a sixth would try again a second later.
        if (port != 0) listen(listener_, SOMAXCONN);
        return port;
    }

    void Start() {
        thread_ = std::thread([this] { http_.listen_after_bind(); });
        while (!http_.is_running()) std::this_thread::yield();  // before that it cannot be stopped
    }

private:
    using Request = httplib::Request;
    using Response = httplib::Response;

    // Left to itself, the library reads and decompresses a body of any length.
    void AddHandlers() {
        http_.set_pre_routing_handler([this](const Request& request, Response& response) {
            using enum httplib::Server::HandlerResponse;
            // Else the library packs each reply as tightly as it can, which takes longer than all the rest.
            const_cast<Request&>(request).headers.erase("Accept-Encoding");
            if (request.method == "GET" && HasBody(request)) Refuse(response, 400);
            else if (request.method == "GET") Answer(request, "", response);
            else if (request.method != "POST" && request.method != "PUT") Refuse(response, 405);
            else if (request.is_multipart_form_data()) Refuse(response, 415);
            else return Unhandled;
            return Handled;
        });
        const auto withBody = [this](const Request& request, Response& response,
                                     const httplib::ContentReader& read) {
            std::string body;
            const bool isWhole = read([&](const char* bytes, std::size_t length) {
                return body.append(bytes, length).size() <= MaxBodyLength;
            });
            if (isWhole) Answer(request, std::move(body), response);
            else Refuse(response, body.size() > MaxBodyLength ? 413 : 400);
        };
        http_.Post(".*", withBody);
        http_.Put(".*", withBody);
    }

    static bool HasBody(const Request& request) {
        return std::strtoull(request.get_header_value("Content-Length").c_str(), nullptr, 10) > 0 ||
               request.has_header("Transfer-Encoding");
    }

    // What is left of the body would pass for the next request. The library doesn't act on the header, but it
    // does close after a reply whose writer fails.
    static void Refuse(Response& response, int status) {
        response.status = status;
        response.set_header("Connection", "close");
        response.set_content_provider(1, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
            sink.write("\n", 1);
            return false;
        });
    }

    void Answer(const Request& request, std::string body, Response& response) const {
        const HttpReply reply = answer_({.method = request.method,
                                         .path = request.path,
                                         .query = {request.params.begin(), request.params.end()},
                                         .signature = request.get_header_value("Session-Id"),
                                         .ifMatch = request.get_header_value("If-Match"),
                                         .ifNoneMatch = request.get_header_value("If-None-Match"),
                                         .body = std::move(body)});
        response.status = reply.status;
        if (!reply.entityTag.empty()) response.set_header("ETag", reply.entityTag);
        response.set_content(reply.body, reply.type);
    }

    std::function<HttpReply(const HttpRequest&)> answer_;
    OpenConnections connections_;
    httplib::SSLServer http_;
    socket_t listener_ = INVALID_SOCKET;
    std::thread thread_;
};

WebServer::WebServer(const std::filesystem::path& certificate,
                     std::function<HttpReply(const HttpRequest&)> answer)
    : implementation_(std::make_unique<Implementation>(certificate, std::move(answer))) {}

WebServer::~WebServer() = default;

int WebServer::Bind(int port) { return implementation_->Bind(port); }

void WebServer::Start() { implementation_->Start(); }

}
