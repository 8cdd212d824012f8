#pragma once

#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza {

// The message of a full disk begins with "Disk full", which start-up looks for.
struct FileError : std::runtime_error {
    using runtime_error::runtime_error;
};

// The player's files. Each is replaced only by a complete new one, and only its owner may read it.
namespace GameFile {

// A test build can make every write fail as a device does.
enum class WriteBehaviour { Unknown, Normal, Empty, OutOfDiskSpace };
inline WriteBehaviour DefaultWriteBehaviour = WriteBehaviour::Normal;  // what Unknown stands for

// Texts are UTF-8; any other bytes are kept as they are. Both throw a FileError.
void WriteAllText(const std::filesystem::path& path, std::string_view contents,
                  WriteBehaviour behaviour = WriteBehaviour::Unknown);
std::string ReadAllText(const std::filesystem::path& path);

// What writes left behind that a kill interrupted, anywhere below the folder.
void RemoveUnfinished(const std::filesystem::path& folder);

std::uintmax_t FileLength(const std::filesystem::path& path);  // 0 for a missing file
inline bool ExistsWithLength(const std::filesystem::path& path) { return FileLength(path) > 0; }

// Replaces an existing file in one step. Throws a FileError.
void Move(const std::filesystem::path& from, const std::filesystem::path& to);

}

namespace FileUtils {

// Every file below the folder, by name: its own files first, then folder by folder.
// Files named *.meta belong to the authoring tools and are left out unless asked for.
std::vector<std::filesystem::path> GatherFiles(const std::filesystem::path& folder, bool includeMeta = false);

}

}
