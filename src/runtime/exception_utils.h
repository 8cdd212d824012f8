#pragma once

#include <string_view>

#include "common/files/game_file.h"

namespace Zedoza::ExceptionUtils {

// Start-up asks the player to make room, where it reports any other failure.
inline bool IsHDFull(const FileError& error) {
    return std::string_view(error.what()).starts_with("Disk full");
}

}
