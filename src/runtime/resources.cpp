/*
 * Finds the files that ship with the application, either packed into the program through Qt or in
 * a folder on disk. ResourceRoot settles once where the assets lie, and the lookups build on it. A
 * path from ListResources can go back into FindResource or ReadTextResource with the same
 * extension.
 */
#include "runtime/resources.h"

#include <QCoreApplication>
#include <QDir>
#include <QUrl>
#include <algorithm>

#include "common/texts/qt_text.h"

namespace Zedoza {

namespace fs = std::filesystem;

// The first call fixes the answer, so one made before the Qt application exists keeps the working
// folder for good.
const fs::path& ProgramFolder() {
    static const fs::path folder =
        (qApp ? QCoreApplication::applicationDirPath() : QDir::currentPath()).toStdString();
    return folder;
}

const fs::path& ResourceRoot() {
    static const fs::path root = [] {
        const auto holdsAssets = [](const fs::path& folder) {
            return QFile::exists(folder / "assets/Environment");
        };
        if (holdsAssets(":")) return fs::path(":/assets");
        for (fs::path folder = ProgramFolder();; folder = folder.parent_path()) {
            if (holdsAssets(folder)) return folder / "assets";
            // The topmost folder is its own parent, which ends the climb; the relative path is the
            // last resort.
            if (folder == folder.parent_path()) return fs::path("assets");
        }
    }();
    return root;
}

std::optional<fs::path> FindResource(std::string_view path, std::string_view extension) {
    const fs::path relative(path);
    // An absolute path would replace the root when joined to it. Comparing whole path parts
    // refuses "a/../b" but lets "a..b" through.
    if (path.empty() || relative.is_absolute() || std::ranges::find(relative, "..") != relative.end())
        return {};
    fs::path file = ResourceRoot() / relative;
    // Appends instead of replacing, so "v1.2" with ".txt" becomes "v1.2.txt".
    file += extension;
    if (!QFileInfo(file).isFile()) return {};
    return file;
}

std::vector<std::string> ListResources(std::string_view folder, std::string_view extension) {
    std::vector<std::string> paths;
    for (const QFileInfo& file : QDir(ResourceRoot() / folder).entryInfoList(QDir::Files, QDir::Name))
        if (file.fileName().toStdString().ends_with(extension))
            paths.push_back(std::string(folder) + "/" + file.completeBaseName().toStdString());
    return paths;
}

QUrl ResourceUrl(const fs::path& file) {
    const QString name = ToQt(file.string());
    // For example, ":/assets/a.png" becomes "qrc:/assets/a.png".
    return name.startsWith(':') ? QUrl("qrc" + name) : QUrl::fromLocalFile(name);
}

std::optional<std::string> ReadTextResource(std::string_view path, std::string_view extension) {
    const auto name = FindResource(path, extension);
    if (!name) return {};
    QFile file(*name);
    if (!file.open(QIODevice::ReadOnly)) return {};
    return file.readAll().toStdString();
}

}
