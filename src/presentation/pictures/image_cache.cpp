/*
 * Fetches web pictures through a cache on disk. The MD5 of the url names a file of raw pixels, and
 * a small text file beside it gives their size and format. A load first reads both files in the
 * background and downloads only if they are missing or don't agree. A picture that arrives is
 * written to the same names for the next load.
 */
#include "presentation/pictures/image_cache.h"

#include <algorithm>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"
#include "runtime/tasks/background.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.ImageCache");

// Part of each file's name, so a new number leaves the files written under an old one unread.
constexpr int CacheVersion = 18;
constexpr QImage::Format PixelFormat = QImage::Format_ARGB32_Premultiplied;  // as pictures are decoded

// Beside the pixels lies "width,height,format".
std::filesystem::path MetaFile(std::filesystem::path file) { return file += ".meta"; }

// Null for files that are missing or don't fit each other. Touches nothing else, so any thread may call it.
QImage ReadFiles(const std::filesystem::path& file) try {
    const QStringList meta = ToQt(GameFile::ReadAllText(MetaFile(file))).split(',');
    if (meta.size() < 3 || meta[2].toInt() != PixelFormat) return {};
    const int width = meta[0].toInt();
    const int height = meta[1].toInt();
    if (std::min(width, height) <= 0 || std::max(width, height) > MaxPictureSide) return {};

    const std::string pixels = GameFile::ReadAllText(file);
    QImage image(width, height, PixelFormat);
    // The copy below has no bound of its own. A 100 by 50 picture must come with 100 * 50 * 4 =
    // 20000 bytes; a longer file would run past the image, and a shorter one would leave pixels
    // unset.
    if (std::ssize(pixels) != image.sizeInBytes()) return {};
    std::ranges::copy(pixels, image.bits());
    return image;
} catch (const FileError&) {
    return {};
}

void WriteFiles(const std::filesystem::path& file, const QImage& image) try {
    // The pixels go first: if writing stops before the meta file is there, the next load finds no
    // match and downloads again.
    GameFile::WriteAllText(file, {reinterpret_cast<const char*>(image.constBits()),
                                  static_cast<std::size_t>(image.sizeInBytes())});
    GameFile::WriteAllText(MetaFile(file), Text(image.width(), ",", image.height(), ",", int{PixelFormat}));
} catch (const FileError& error) {  // a full disk costs only a download
    log.Error("Failed to cache an image ", error.what());
}

}

QCoro::Task<QImage> ImageCache::LoadImage(std::string url) const {
    const auto file = folder_ / Text(HashUtils::CreateMD5(url), "_", CacheVersion, ".bytes");
    if (EnableCache && GameFile::ExistsWithLength(file)) {
        if (const QImage cached = co_await InBackground([file] { return ReadFiles(file); }); !cached.isNull())
            co_return cached;
    }

    const FetchedPicture picture = co_await DownloadPicture(url);
    if (picture.image.isNull()) log.Error("Error retrieving url ", WithoutQuery(url), " - ", picture.error);
    else WriteFiles(file, picture.image);
    co_return picture.image;
}

}
