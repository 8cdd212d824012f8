/*
 * Runs the sandbox server inside the game and directs the game to it: first the server, then its
 * address, then trust in its certificate authority. A failure to start is logged and leaves
 * server_ empty.
 */
#include "sandbox/built_in_backend.h"

#include <stdexcept>

#include "runtime/application.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/logger.h"
#include "runtime/network/backend.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/resources.h"

namespace Zedoza::Sandbox {

static const Logger log("Zedoza.Sandbox.BuiltInBackend");

void BuiltInBackend::Start() { Start(ProgramFolder() / "../content"); }

// Without a backend the game says so and offers a restart, which comes back here.
void BuiltInBackend::Start(const std::filesystem::path& content) try {
    // A server whose certificate is no longer good is dropped first, so that the lines below build
    // a new one.
    if (server_ && !server_->HasGoodCertificate()) server_ = nullptr;
    if (server_ || !Settings::Current().backendHost.empty()) return;
    server_ = std::make_unique<Server>(Game::Application::DataFolder() / "sandbox", content);
    SetBackendAddress("https://" + server_->Host());
    TrustAuthority(server_->CertificateAuthority());
} catch (const std::runtime_error& error) {
    log.Error("The sandbox did not start: ", error.what());
}

}
