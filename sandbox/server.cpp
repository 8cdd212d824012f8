#include "sandbox/server.h"

#include <functional>
#include <httplib.h>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "common/text.h"
#include "runtime/logging/logger.h"
#include "sandbox/accounts.h"
#include "sandbox/certificates.h"
#include "sandbox/content_service.h"
#include "sandbox/discovery_service.h"
#include "sandbox/identity_service.h"
#include "sandbox/reply.h"
#include "sandbox/storage_service.h"

namespace Zedoza::Sandbox {

static const Logger log("Zedoza.Sandbox.Server");

namespace {

Reply ToReply(const Json& json) { return {.body = json.dump(), .type = "application/json"}; }

int Listen(httplib::Server& http, int port) {
    http.set_tcp_nodelay(true);
    // An idle or silent connection holds a thread, and the end of the server.
    http.set_keep_alive_max_count(1);
    http.set_read_timeout(1);
    http.new_task_queue = [] { return new httplib::ThreadPool(4); };
    // The library's own choice lets two servers share a port without a word.
    http.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    const char* loopback = "127.0.0.1";
    if (port == 0) port = http.bind_to_any_port(loopback);
    else if (!http.bind_to_port(loopback, port)) port = -1;
    if (port < 0) throw std::runtime_error("The sandbox finds no free port");
    return port;
}

}

class Server::Implementation {
public:
    Implementation(const std::filesystem::path& stateFolder, const std::filesystem::path& contentFolder,
                   int port)
        : certificates_(PrepareCertificates(stateFolder)),
          http_(certificates_.server.c_str(), certificates_.server.c_str()),
          host_(Text("127.0.0.1:", Listen(http_, port))),
          content_(contentFolder),
          accounts_(stateFolder / "accounts.json"),
          storage_(stateFolder / "blobs", host_, accounts_, behaviour_),
          identity_(accounts_, storage_, behaviour_) {
        AddRoutes();
        thread_ = std::thread([this] { http_.listen_after_bind(); });
        while (!http_.is_running()) std::this_thread::yield();  // before that it cannot be stopped
    }

    ~Implementation() {
        http_.stop();
        thread_.join();
    }

    const std::string& Host() const { return host_; }
    const std::filesystem::path& CertificateAuthority() const { return certificates_.authority; }

    void SetBehaviour(const Behaviour& behaviour) {
        const std::scoped_lock lock(oneAtATime_);
        behaviour_ = behaviour;
    }

private:
    using Request = httplib::Request;

    void AddRoutes() {
        const auto key = [](const Request& request) { return request.get_param_value("key"); };
        const auto nothing = [](const Request&) { return ToReply(Json::object()); };

        http_.Get("/Discover", Handle([this](const Request&) {
                      return ToReply(Discover(behaviour_, host_, content_.Version()));
                  }));
        http_.Get("/(Manifests|Assets)/.+",
                  Handle([this](const Request& request) { return content_.Read(request.path); }));
        http_.Post("/Identity", Command(identity_));
        http_.Post("/Storage", Command(storage_));
        http_.Get("/Blob", Handle([=, this](const Request& request) { return storage_.Read(key(request)); }));
        http_.Put("/Blob", Handle([=, this](const Request& request) {
                      return storage_.Write(key(request), request.body);
                  }));
        http_.Post("/Trace", Handle(nothing));
        http_.Post("/Analytics", Handle(nothing));
    }

    // The address names the action; request and answer are JSON.
    httplib::Server::Handler Command(auto& service) {
        return Handle([&service](const Request& request) {
            try {
                return ToReply(service.Answer(request.get_param_value("Action"), Json::parse(request.body)));
            } catch (const Json::exception&) {
                return ToReply(Failure(ErrorCode::UnreadableRequest));
            }
        });
    }

    httplib::Server::Handler Handle(auto answer) {
        return [this, answer](const Request& request, httplib::Response& response) {
            const std::scoped_lock lock(oneAtATime_);
            try {
                const Reply reply = behaviour_.isDown ? Reply{.status = 503} : answer(request);
                response.status = reply.status;
                response.set_content(reply.body, reply.type);
            } catch (const std::exception& error) {
                log.Error("Failed to answer ", request.path, ": ", error.what());
                response.status = 500;
            }
        };
    }

    std::mutex oneAtATime_;  // requests share the services and the behaviour
    Behaviour behaviour_;
    Certificates certificates_;
    httplib::SSLServer http_;
    std::string host_;
    ContentService content_;
    Accounts accounts_;
    StorageService storage_;
    IdentityService identity_;
    std::thread thread_;
};

Server::Server(const std::filesystem::path& stateFolder, const std::filesystem::path& contentFolder, int port)
    : implementation_(std::make_unique<Implementation>(stateFolder, contentFolder, port)) {}

Server::~Server() = default;

std::string Server::Host() const { return implementation_->Host(); }

std::filesystem::path Server::CertificateAuthority() const { return implementation_->CertificateAuthority(); }

void Server::SetBehaviour(const Behaviour& behaviour) { implementation_->SetBehaviour(behaviour); }

}
