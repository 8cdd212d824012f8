#pragma once

#include <filesystem>

namespace Zedoza::Game {

// Makes the data folder and keeps other copies of the game out of it, for as long as it lives. Throws a
// StartRefused when the folder is in use or takes no files.
class DataFolderClaim {
public:
    explicit DataFolderClaim(const std::filesystem::path& folder);
    DataFolderClaim(const DataFolderClaim&) = delete;
    DataFolderClaim& operator=(const DataFolderClaim&) = delete;
    ~DataFolderClaim();

private:
    int descriptor_;
};

}
