#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "sandbox/behaviour.h"

namespace Zedoza::Sandbox {

// The local backend: discovery, identity, storage and content over HTTPS, for this machine alone.
// It answers in a thread of its own until it is destroyed; the accounts and blobs in its state folder stay.
class Server {
public:
    // The content folder holds the files of the content release under their names in the manifest, such as
    // Data/GameData.bin. Port 0 takes any free one. Throws std::runtime_error when it cannot serve.
    Server(const std::filesystem::path& stateFolder, const std::filesystem::path& contentFolder,
           int port = 0);
    ~Server();

    std::string Host() const;                            // "127.0.0.1:8443"
    std::filesystem::path CertificateAuthority() const;  // the file that a client must trust

    void SetBehaviour(const Behaviour& behaviour);

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation_;
};

}
