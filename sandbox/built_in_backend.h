#pragma once

#include <filesystem>
#include <memory>

#include "sandbox/server.h"

namespace Zedoza::Sandbox {

// The sandbox inside the game's own process, with its state in the player's data folder.
class BuiltInBackend {
public:
    // Serves and points the game at itself, unless it does so already or another backend is configured.
    void Start();
    void Start(const std::filesystem::path& content);  // with another release than the build's
    Server* Running() const { return server_.get(); }

private:
    std::unique_ptr<Server> server_;
};

}
