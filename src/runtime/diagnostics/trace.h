#pragma once

#include <cstdint>
#include <string>

namespace Zedoza::Game {

// Tells support what one player did: short breadcrumbs, sent in batches to the trace service. Those left
// before the player is known wait until Configure decides whether this player is traced.
struct Trace {
    enum LogMode { LogModeNone, LogModeFirstSessionOnly, LogModeAlways };

    static void Init();  // at every start
    static void Configure(std::int64_t appId, std::int64_t playerId, std::string appVersion, int logMode);

    static void Log(std::string message);
    // Once in the life of the program; the key, else the message, tells what is the same.
    static void LogOnce(std::string message, std::string dedupeKey = {});
    // A mirrored log line, for a channel of its own.
    static void ErrorLog(std::string message);

    static void Pump();  // every frame
    static void FlushImmediate();

    static void PauseStatusChanged(bool isPaused);
    static void HandleApplicationQuit();
    // While set, the game doesn't count as suspended, nor as resumed afterwards.
    static void SetSupressSuspend(bool isSupressed);
};

}
