/*
 * Makes one folder's entries the same as another's, apart from two names that are neither deleted
 * nor copied. The target is emptied first, so nothing that it alone had remains.
 */
#include "play/device_files.h"

#include <set>

namespace Zedoza::Game {

namespace fs = std::filesystem;

static bool IsOutside(const fs::path& entry) {
    static const std::set<std::string> world = {"sandbox", "desktop_store.json"};
    return world.contains(entry.filename());
}

// The folders must differ, or the first loop would delete what the second is to copy.
void CopyDevice(const fs::path& from, const fs::path& to) {
    for (const auto& entry : fs::directory_iterator(to))
        if (!IsOutside(entry)) fs::remove_all(entry);
    for (const auto& entry : fs::directory_iterator(from))
        if (!IsOutside(entry)) fs::copy(entry, to / entry.path().filename(), fs::copy_options::recursive);
}

}
