#pragma once

#include "common/files/game_file.h"

namespace Zedoza::Sandbox {

// The server's disk is not the device's: it keeps working while the game tries out a full one.
inline void WriteFile(const std::filesystem::path& path, std::string_view bytes) {
    GameFile::WriteAllText(path, bytes, GameFile::WriteBehaviour::Normal);
}

}
