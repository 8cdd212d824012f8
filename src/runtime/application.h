#pragma once

#include <filesystem>
#include <string>

#include "common/subscription.h"

namespace Zedoza::Game {

// What every floor may ask of the running program, and hear from it.
struct Application {
    // Happens before the next frame, and keeps what was played.
    static void Restart() { OnRestartWanted.Raise(); }
    // Stops the game, tells the player why and offers a restart.
    static void Panic(const std::string& header, const std::string& message) {
        OnPanic.Raise(header, message);
    }

    // Where everything that the player keeps lies. Set before the first game.
    static const std::filesystem::path& DataFolder();
    static void SetDataFolder(std::filesystem::path folder);

    // The player leaves for another application, before the game saves; the player comes back; the program
    // ends, before the game saves.
    static inline Subscribers<> OnSuspend;
    static inline Subscribers<> OnResume;
    static inline Subscribers<> OnQuit;

    // The root does what is asked.
    static inline Subscribers<> OnRestartWanted;
    static inline Subscribers<const std::string&, const std::string&> OnPanic;
};

}
