#pragma once

#include <QCoroTask>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"

namespace Zedoza::Game {

struct EngineError;

// Keeps the day's log lines in a file of the player's data folder, for developers and for support.
struct LogSpooler {
    static void Init(const std::filesystem::path& folder);  // at every start; each UTC day begins a new file
    static void Log(LogLevel level, const std::string& message);
    static void Log(const EngineError& error);  // whatever the level

    // The lowest level that is kept. The device remembers it.
    static LogLevel MaxLogLevel();
    static void SetMaxLogLevel(LogLevel level);

    static std::vector<std::string> GrabLogs();  // the latest lines, oldest first
    static void ClearLogs();

    // Asks the storage service where it takes the blob. Start-up fills it once the player is known.
    using SignedUrl = std::optional<Services::Storage::StorageUrl>;
    static inline std::function<QCoro::Task<SignedUrl>(std::string blobId)> RequestUrl;

    // Names the blob of later uploads; by the day's date unless told otherwise.
    static QCoro::Task<bool> LoadStorageLink(std::string blobId = {});
    static std::string GetLogFileUrl();  // a credential, so not for the log; empty without one
    // Whether the store took the latest lines.
    static QCoro::Task<bool> UploadLogs();
};

}
