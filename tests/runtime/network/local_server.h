/*
 * Runs an httplib server on a free port in a thread of its own and records GET, POST and PUT
 * requests before the handler sees them. The constructor returns once the server is running, so a
 * test can send at once. The destructor stops it and joins the thread, so a handler that never
 * returns would hang the test.
 */
#pragma once

#include <httplib.h>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Zedoza {

// A real web server on loopback. The handler runs in the server's thread.
class LocalServer {
public:
    explicit LocalServer(httplib::Server::Handler handler,
                         std::unique_ptr<httplib::Server> server = std::make_unique<httplib::Server>())
        : server_(std::move(server)) {
        const httplib::Server::Handler record = [this, handler](const auto& request, auto& response) {
            {
                // Released before the handler runs, or a handler that sleeps would block Requests
                // as well.
                const std::scoped_lock lock(mutex_);
                requests_.push_back(request);
            }
            handler(request, response);
        };
        server_->Get(".*", record).Post(".*", record).Put(".*", record);
        server_->set_tcp_nodelay(true);
        server_->set_keep_alive_max_count(1);  // else stopping waits for idle clients
        // Binding before the thread starts makes the port known to Url without a race.
        port_ = server_->bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { server_->listen_after_bind(); });
        while (!server_->is_running()) std::this_thread::yield();
    }
    ~LocalServer() {
        server_->stop();
        thread_.join();
    }

    std::string Url(const std::string& path, const std::string& scheme = "http") const {
        return scheme + "://127.0.0.1:" + std::to_string(port_) + path;
    }

    std::vector<httplib::Request> Requests() const {
        const std::scoped_lock lock(mutex_);
        return requests_;
    }

private:
    std::unique_ptr<httplib::Server> server_;
    mutable std::mutex mutex_;
    std::vector<httplib::Request> requests_;
    int port_ = 0;
    std::thread thread_;
};

}
