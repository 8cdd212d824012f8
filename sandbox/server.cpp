/*
 * Runs the web server and the chat sockets over one shared site and database. Server only forwards
 * to its Implementation, which owns all the parts. Web requests enter through Answer and chat
 * events through the callbacks of ChatListener, and both pass through Exclusively, which lets one
 * at a time work, sets the site's clock and logs what fails.
 */
#include "sandbox/server.h"

#include <atomic>
#include <mutex>

#include "common/texts/text.h"
#include "runtime/logging/logger.h"
#include "sandbox/chat/chat.h"
#include "sandbox/core/certificates.h"
#include "sandbox/core/router.h"
#include "sandbox/core/web_server.h"
#include "sandbox/services/services.h"

namespace Zedoza::Sandbox {

namespace fs = std::filesystem;

static const Logger log("Zedoza.Sandbox.Server");

static DateTime MachineTime() {
    return DateTime::FromUnixNanoseconds(
        std::chrono::nanoseconds(std::chrono::system_clock::now().time_since_epoch()).count());
}

class Server::Implementation {
public:
    // Members are built in the order of their declaration, so router_ and chat_ receive things
    // that don't exist yet: chat_ through a callback, sockets_ by reference. Their constructors
    // may keep these but not use them.
    Implementation(const fs::path& stateFolder, const fs::path& contentFolder, int port)
        : certificates_(PrepareCertificates(stateFolder)),
          db_(stateFolder / "sandbox.db"),
          router_(db_, site_, [this](const Push& push) { chat_.Deliver(push); }),
          chat_(db_, site_, sockets_),
          sockets_(certificates_.server, ChatListener()),
          web_(certificates_.server, [this](const HttpRequest& request) { return Answer(request); }) {
        // Listen starts the chat sockets before the constructor is done. Their events wait at this
        // lock until then.
        const std::scoped_lock lock(oneAtATime_);
        // Exclusively would set the time too, but it also swallows exceptions, and here they must
        // reach whoever creates the server.
        site_.time = MachineTime();
        db_.Transact([&] {
            AddServices(router_, contentFolder);
            Listen(port);
            return true;
        });
        // Comes last, when the services are added and the port is bound.
        web_.Start();
    }

    ~Implementation() {
        // The members still live and their threads may still run, so the backup needs the lock
        // like any request. A failure is logged and doesn't leave the destructor.
        Exclusively("the backup", [this] { db_.BackUp(); });
    }

    const std::string& Host() const { return site_.host; }
    const fs::path& CertificateAuthority() const { return certificates_.authority; }
    bool HasGoodCertificate() const { return AreGood(certificates_); }

    void SetBehaviour(const Behaviour& behaviour) {
        const std::scoped_lock lock(oneAtATime_);
        site_.behaviour = behaviour;
        if (behaviour.isDown) chat_.HangUp();
    }

    // Needs no lock, as the time is atomic. It counts from the next request or chat event on, and
    // DateTime{} returns to the machine's clock.
    void SetTime(DateTime time) { givenTime_ = time; }

private:
    // Clients that outlive the server look for it where it was.
    void Listen(int wantedPort) {
        db_.Define("CREATE TABLE IF NOT EXISTS ports (Id INTEGER PRIMARY KEY, Web INTEGER, Chat INTEGER)");
        // A wanted port is the only one tried. A remembered one that is taken gives way to any
        // free port.
        int port = web_.Bind(wantedPort ? wantedPort : int(db_.Number("SELECT Web FROM ports")));
        if (!port && !wantedPort) port = web_.Bind(0);
        if (!port) throw std::runtime_error("The port of the sandbox is taken");
        const int chatPort = sockets_.Start(int(db_.Number("SELECT Chat FROM ports")));
        db_.Run("REPLACE INTO ports VALUES (1, ?, ?)", port, chatPort);
        site_.host = Text("127.0.0.1:", port);
        site_.chatAddress = Text("wss://127.0.0.1:", chatPort, "/");
    }

    HttpReply Answer(const HttpRequest& request) {
        // This status stays if the router throws, because Exclusively logs the exception and
        // returns.
        HttpReply reply{.status = 500};
        Exclusively(request.path, [&] { reply = router_.Answer(request); });
        return reply;
    }

    SocketServer::Listener ChatListener() {
        // Wraps a member function of Chat into a callback that takes any arguments and runs under
        // the lock.
        const auto toChat = [this](auto member) {
            return [this, member](const auto&... arguments) {
                Exclusively("chat", [&] { (chat_.*member)(arguments...); });
            };
        };
        return {toChat(&Chat::Open), toChat(&Chat::Receive), toChat(&Chat::Close)};
    }

    void Exclusively(std::string_view subject, const std::function<void()>& work) {
        // The mutex isn't recursive: work that calls Exclusively or SetBehaviour again would block
        // itself.
        const std::scoped_lock lock(oneAtATime_);
        const DateTime given = givenTime_;
        // clockAhead is added to a given time as well as to the machine's.
        site_.time = (given == DateTime{} ? MachineTime() : given) + site_.behaviour.clockAhead;
        try {
            work();
        } catch (const std::exception& error) {
            log.Error("Failed at ", subject, ": ", error.what());
        }
    }

    std::mutex oneAtATime_;  // requests and chat share the site and the database
    std::atomic<DateTime> givenTime_{};
    Certificates certificates_;
    Site site_;
    Database db_;
    Router router_;
    Chat chat_;
    // Last, so that their threads end before what they use.
    SocketServer sockets_;
    WebServer web_;
};

Server::Server(const fs::path& stateFolder, const fs::path& contentFolder, int port)
    : implementation_(std::make_unique<Implementation>(stateFolder, contentFolder, port)) {}

Server::~Server() = default;

std::string Server::Host() const { return implementation_->Host(); }

fs::path Server::CertificateAuthority() const { return implementation_->CertificateAuthority(); }

bool Server::HasGoodCertificate() const { return implementation_->HasGoodCertificate(); }

void Server::SetBehaviour(const Behaviour& behaviour) { implementation_->SetBehaviour(behaviour); }

void Server::SetTime(DateTime time) { implementation_->SetTime(time); }

}
