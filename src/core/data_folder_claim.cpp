#include "core/data_folder_claim.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "common/files/game_file.h"
#include "core/start_refused.h"

namespace Zedoza::Game {

static int OpenWritable(const std::filesystem::path& folder) {
    std::error_code ignored;  // opening tells
    std::filesystem::create_directories(folder, ignored);
    using enum std::filesystem::perms;  // the logs in it are nobody else's business
    std::filesystem::permissions(folder, group_all | others_all, std::filesystem::perm_options::remove,
                                 ignored);
    const bool isWritable = access(folder.c_str(), W_OK | X_OK) == 0;
    const int descriptor = isWritable ? open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC) : -1;
    if (descriptor < 0)
        throw StartRefused("No data folder", "data_folder_body", {{"folder", folder.string()}});
    return descriptor;
}

// The system's lock on the folder itself ends with the process, and leaves no file that could go stale.
DataFolderClaim::DataFolderClaim(const std::filesystem::path& folder) : descriptor_(OpenWritable(folder)) {
    if (flock(descriptor_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(descriptor_);
        throw StartRefused("Already running", "already_running_body");
    }
    GameFile::RemoveUnfinished(folder);
}

DataFolderClaim::~DataFolderClaim() { close(descriptor_); }

}
