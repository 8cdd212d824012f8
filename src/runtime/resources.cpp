#include "runtime/resources.h"

#include <QDir>
#include <algorithm>
#include <fstream>
#include <iterator>

namespace Zedoza {

namespace fs = std::filesystem;

const fs::path& ProgramFolder() {
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path();
    return folder;
}

const fs::path& ResourceRoot() {
    static const fs::path root = [] {
        for (fs::path folder = ProgramFolder();; folder = folder.parent_path()) {
            if (fs::exists(folder / "assets/Environment")) return folder / "assets";
            if (folder == folder.parent_path()) return fs::path("assets");
        }
    }();
    return root;
}

std::optional<fs::path> FindResource(std::string_view path, std::string_view extension) {
    const fs::path relative(path);
    if (path.empty() || relative.is_absolute() || std::ranges::find(relative, "..") != relative.end())
        return {};
    fs::path file = ResourceRoot() / relative;
    file += extension;
    if (!fs::is_regular_file(file)) return {};
    return file;
}

std::vector<std::string> ListResources(std::string_view folder, std::string_view extension) {
    std::vector<std::string> paths;
    for (const QFileInfo& file : QDir(ResourceRoot() / folder).entryInfoList(QDir::Files, QDir::Name))
        if (file.fileName().toStdString().ends_with(extension))
            paths.push_back(std::string(folder) + "/" + file.completeBaseName().toStdString());
    return paths;
}

std::optional<std::string> ReadTextResource(std::string_view path) {
    const auto file = FindResource(path, ".txt");
    if (!file) return {};
    std::ifstream stream(*file, std::ios::binary);
    return std::string(std::istreambuf_iterator(stream), {});
}

}
