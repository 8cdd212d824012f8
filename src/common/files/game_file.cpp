#include "common/files/game_file.h"

#include <QFile>
#include <QScopeGuard>
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <unistd.h>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"

namespace Zedoza {

namespace fs = std::filesystem;

namespace {

constexpr auto UnfinishedExtension = ".unfinished";

[[noreturn]] void Fail(const fs::path& path, const QFileDevice& file) {
    if (file.error() == QFileDevice::ResourceError) throw FileError(Text("Disk full. Path ", path.string()));
    throw FileError(Text(file.errorString().toStdString(), ". Path ", path.string()));
}

// A disk that fills up takes a part of the text first and names its error at the rest.
bool Write(QFileDevice& file, std::string_view contents) {
    while (!contents.empty()) {
        const qint64 written = file.write(contents.data(), std::ssize(contents));
        if (written <= 0) return false;
        contents.remove_prefix(written);
    }
    return true;
}

}

namespace GameFile {

void WriteAllText(const fs::path& path, std::string_view contents, WriteBehaviour behaviour) {
    if (behaviour == WriteBehaviour::Unknown) behaviour = DefaultWriteBehaviour;
    if (behaviour == WriteBehaviour::OutOfDiskSpace) throw FileError(Text("Disk full. Path ", path.string()));
    if (behaviour == WriteBehaviour::Empty) contents = {};

    const fs::path unfinished = fs::path(path) += UnfinishedExtension;
    QFile file(ToQt(unfinished.string()));
    const auto cleanUp = qScopeGuard([&] { QFile::remove(file.fileName()); });
    const bool isWritten =
        file.open(QIODevice::WriteOnly, QFileDevice::ReadOwner | QFileDevice::WriteOwner) &&
        Write(file, contents) && file.flush();
    if (!isWritten) Fail(path, file);
    if (fdatasync(file.handle()) != 0) throw FileError(Text(std::strerror(errno), ". Path ", path.string()));
    Move(unfinished, path);
}

void RemoveUnfinished(const fs::path& folder) {
    std::error_code error;  // they do no harm where they stay
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->path().extension() == UnfinishedExtension) fs::remove(entry->path(), error);
}

std::string ReadAllText(const fs::path& path) {
    QFile file(ToQt(path.string()));
    if (!file.open(QIODevice::ReadOnly)) Fail(path, file);
    const QByteArray contents = file.readAll();
    if (file.error() != QFileDevice::NoError) Fail(path, file);
    return contents.toStdString();
}

std::uintmax_t FileLength(const fs::path& path) {
    std::error_code error;
    const std::uintmax_t length = fs::file_size(path, error);
    return error ? 0 : length;
}

void Move(const fs::path& from, const fs::path& to) {
    std::error_code error;
    fs::rename(from, to, error);
    if (error) throw FileError(Text(error.message(), ". Path ", to.string()));
}

}

namespace FileUtils {

std::vector<fs::path> GatherFiles(const fs::path& folder, bool includeMeta) {
    std::vector<fs::path> files, folders;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.is_directory()) folders.push_back(entry.path());
        else if (includeMeta || !entry.path().string().ends_with(".meta")) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    std::ranges::sort(folders);
    for (const fs::path& inner : folders)
        std::ranges::copy(GatherFiles(inner, includeMeta), std::back_inserter(files));
    return files;
}

}

}
