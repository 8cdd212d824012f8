#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "common/date_time.h"
#include "sandbox/behaviour.h"

namespace Zedoza::Sandbox {

// The local backend, for this machine alone: the web services over HTTPS and chat over a secure WebSocket.
// It answers in threads of its own until it is destroyed. All that it has answered stays in its state folder.
class Server {
public:
    // The content folder holds the files of the content release under their names in the manifest, such as
    // Data/GameData.bin. Port 0 takes that of the last run, or any free one. Throws std::runtime_error when
    // it cannot serve.
    Server(const std::filesystem::path& stateFolder, const std::filesystem::path& contentFolder,
           int port = 0);
    ~Server();

    std::string Host() const;                            // "127.0.0.1:8443"
    std::filesystem::path CertificateAuthority() const;  // the file that a client must trust
    bool HasGoodCertificate() const;                     // false after a leap of the machine's date

    void SetBehaviour(const Behaviour& behaviour);
    // The server's clock leaves the machine's and stands at this time until it is set again.
    void SetTime(DateTime time);

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation_;
};

}
