#pragma once

#include <filesystem>

namespace Zedoza::Game {

// Makes one folder's device as the other's. The backend and the store, which the desktop's data folder holds
// as well, stay as they are.
void CopyDevice(const std::filesystem::path& from, const std::filesystem::path& to);

}
