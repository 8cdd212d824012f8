#pragma once

#include <QCoroTask>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"

namespace Zedoza::Game {

// Keeps the day's log lines in a file of the player's data folder, for developers and for support.
struct LogSpooler {
    static void Init(const std::filesystem::path& folder);  // at every start; each UTC day begins a new file
    static void Log(LogLevel level, const std::string& message);

    // The lowest level that is kept. The device remembers it.
    static LogLevel MaxLogLevel();
    static void SetMaxLogLevel(LogLevel level);

    static std::vector<std::string> GrabLogs();  // the latest lines, oldest first
    static void ClearLogs();

    // Where the storage service takes the file; empty until it said so.
    static inline std::optional<Services::Storage::StorageUrl> LogFileUrl;
    // Sends the latest lines there. False while the address is missing.
    static QCoro::Task<bool> UploadLogs();
};

}
