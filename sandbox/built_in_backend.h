#pragma once

#include <memory>

#include "sandbox/server.h"

namespace Zedoza::Sandbox {

// The sandbox inside the game's own process, with its state in the player's data folder.
class BuiltInBackend {
public:
    // Serves and points the game at itself, unless it does so already or another backend is configured.
    void Start();
    Server* Running() const { return server_.get(); }

private:
    std::unique_ptr<Server> server_;
};

}
