/*
 * Replaces files in one step: the text goes to a neighbour file and down to the disk, and only
 * then does a rename put it in the old one's place. What a kill leaves behind is known by its
 * extension alone, so a later sweep can find it. Failures of reading, writing and moving become a
 * FileError that names the path the caller gave. Folders are listed in sorted order, whatever
 * order the file system gives.
 */
#include "common/files/game_file.h"

#include <QFile>
#include <QScopeGuard>
#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"

namespace Zedoza {

namespace fs = std::filesystem;

namespace {

constexpr auto UnfinishedExtension = ".unfinished";

[[noreturn]] void Fail(const fs::path& path, const std::error_code& error) {
    // A used-up quota counts as a full disk too. The comparison with std::errc holds for system
    // codes as well as for the generic one that WriteAllText makes.
    const bool isFull = error == std::errc::no_space_on_device || error.value() == EDQUOT;
    throw FileError(Text(isFull ? "Disk full" : error.message(), ". Path ", path.string()));
}

std::error_code LastError() { return {errno, std::system_category()}; }

// Down to the disk, which may take the text and refuse it only there.
std::error_code Write(const fs::path& path, std::string_view contents) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return LastError();
    // A return value is made before the guard closes the file, so LastError still reads the errno
    // of the failed call.
    const auto close = qScopeGuard([file] { ::close(file); });
    while (!contents.empty()) {
        const ssize_t written = write(file, contents.data(), contents.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return LastError();
        contents.remove_prefix(written);
    }
    return fdatasync(file) == 0 ? std::error_code() : LastError();
}

}

namespace GameFile {

void WriteAllText(const fs::path& path, std::string_view contents, WriteBehaviour behaviour) {
    if (behaviour == WriteBehaviour::Unknown) behaviour = DefaultWriteBehaviour;
    if (behaviour == WriteBehaviour::OutOfDiskSpace)
        Fail(path, make_error_code(std::errc::no_space_on_device));
    if (behaviour == WriteBehaviour::Empty) contents = {};

    // Beside the target, since a rename works only within one file system. The += adds to the name
    // itself: save.json becomes save.json.unfinished.
    const fs::path unfinished = fs::path(path) += UnfinishedExtension;
    // Set up before the write, so that a half-done file is removed on failure; after the move the
    // name is gone and unlink finds nothing.
    const auto cleanUp = qScopeGuard([&] { unlink(unfinished.c_str()); });
    if (const std::error_code error = Write(unfinished, contents)) Fail(path, error);
    Move(unfinished, path);
}

void RemoveUnfinished(const fs::path& folder) {
    std::error_code error;  // they do no harm where they stay
    // The increment sets the error anew, so a file that cannot be removed does not end the walk,
    // while a folder that cannot be read does.
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->path().extension() == UnfinishedExtension) fs::remove(entry->path(), error);
}

std::string ReadAllText(const fs::path& path) {
    QFile file(ToQt(path.string()));
    const QByteArray contents = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    if (file.error() != QFileDevice::NoError)
        throw FileError(Text(file.errorString().toStdString(), ". Path ", path.string()));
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
    if (error) Fail(to, error);
}

}

namespace FileUtils {

std::vector<fs::path> GatherFiles(const fs::path& folder, bool includeMeta) {
    std::vector<fs::path> files, folders;
    // A folder that cannot be read throws std::filesystem::filesystem_error here, not a FileError.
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
