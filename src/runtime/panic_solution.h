#pragma once

namespace Zedoza::Game {

// The way out that the player is offered after a fatal failure.
enum class PanicSolution { Unknown, None, Update, Restart, AppDown };

constexpr const char* ToText(PanicSolution solution) {
    switch (solution) {
        case PanicSolution::Unknown: return "Unknown";
        case PanicSolution::None: return "None";
        case PanicSolution::Update: return "Update";
        case PanicSolution::Restart: return "Restart";
        case PanicSolution::AppDown: return "AppDown";
    }
    return "";
}

}
