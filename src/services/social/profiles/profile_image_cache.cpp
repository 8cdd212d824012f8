/*
 * Finds a picture in the quickest place that has it: the list in memory, then the files on the
 * device, then the network. LoadProfileImage tries these in order, lets callers who want the same
 * key at once share one load through loads_, and puts what it found at the front of the memory
 * list. A download is also written to the device, where the id stored beside it decides whether
 * later requests may use it.
 */
#include "services/social/profiles/profile_image_cache.h"

#include <algorithm>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"

namespace Zedoza::Services::Social {

static const Logger log("Zedoza.Services.Social.ProfileImageCache");

// Part of each file name, so raising it makes LoadIconFromDevice miss whatever was saved before:
// key "abc" is looked up as abc/abc_18.bytes now, and as abc/abc_19.bytes after.
constexpr int CacheVersion = 18;
// Another player chose the picture, and a whole list of them may have to be decoded and painted at once. What
// we upload ourselves is 256 pixels wide.
constexpr Game::PictureLimits Limits{.side = 512, .fileSize = 1 << 20};

QCoro::Task<QImage> ProfileImageCache::LoadProfileImage(std::string url, std::string imageKey,
                                                        std::string imageId) {
    if (imageKey.empty()) imageKey = HashUtils::CreateMD5(url);
    if (const auto load = loads_.find(imageKey); load != loads_.end()) co_return co_await load->second.Task();

    // A copy, because the entry in loads_ is gone by the time the result is set. Erasing it first
    // lets a caller who is woken by the result, or who comes after a failure, start a new load.
    const CompletionSource<QImage> load = loads_[imageKey];
    QImage icon = FindInMemory(imageKey);
    if (icon.isNull()) icon = co_await LoadIconFromDevice(imageKey, imageId);
    if (icon.isNull()) icon = co_await DownloadIcon(url, imageKey, imageId);
    // A hit in memory passes through here too, which moves it to the front; FindInMemory itself
    // leaves the order alone.
    if (!icon.isNull()) CacheIcon(imageKey, icon);
    loads_.erase(imageKey);
    load.SetResult(icon);
    co_return icon;
}

QImage ProfileImageCache::FindInMemory(const std::string& imageKey) const {
    const auto found = std::ranges::find(inMemory_, imageKey, &std::pair<std::string, QImage>::first);
    return found == inMemory_.end() ? QImage() : found->second;
}

QCoro::Task<QImage> ProfileImageCache::LoadIconFromDevice(std::string imageKey, std::string imageId) const {
    const auto imageFile = FileOf(imageKey, ".bytes");
    const auto idFile = FileOf(imageKey, ".txt");
    Game::FetchedPicture picture;
    try {
        if (!GameFile::ExistsWithLength(imageFile)) co_return QImage();
        // With id "4" asked for and "3" on file, the saved picture is out of date and counts as
        // missing. Without an id any saved picture will do.
        if (!imageId.empty() &&
            (!GameFile::ExistsWithLength(idFile) || GameFile::ReadAllText(idFile) != imageId))
            co_return QImage();
        picture = co_await Game::DecodePicture(GameFile::ReadAllText(imageFile), Limits);
    } catch (const FileError& error) {
        picture.error = error.what();
    }
    if (picture.image.isNull())
        log.Error("Failed to load image from device\nPATH: ", imageFile.string(), "\nERROR: ", picture.error);
    co_return picture.image;
}

QCoro::Task<QImage> ProfileImageCache::DownloadIcon(std::string url, std::string imageKey,
                                                    std::string imageId) const {
    const Game::FetchedPicture picture = co_await Game::DownloadPicture(url, Limits);
    if (picture.image.isNull())
        log.Error("Failed to download icon from device\nURL: ", WithoutQuery(url),
                  "\nERROR: ", picture.error);
    else SaveToDevice(picture.bytes, imageKey, imageId);
    co_return picture.image;
}

void ProfileImageCache::CacheIcon(const std::string& imageKey, QImage icon) {
    inMemory_.remove_if([&](const auto& entry) { return entry.first == imageKey; });
    inMemory_.emplace_front(imageKey, std::move(icon));
    if (inMemory_.size() > MaxCachedImages) inMemory_.pop_back();
}

void ProfileImageCache::SaveToDevice(std::string_view bytes, const std::string& imageKey,
                                     const std::string& imageId) const try {
    std::filesystem::create_directories(folder_ / imageKey);
    // The picture goes before its id: if the second write fails, the old id stays and a request
    // with the new one downloads again.
    GameFile::WriteAllText(FileOf(imageKey, ".bytes"), bytes);
    if (!imageId.empty()) GameFile::WriteAllText(FileOf(imageKey, ".txt"), imageId);
} catch (const std::runtime_error& error) {  // a full disk costs only a download
    log.Error("Failed to save image to device ", error.what());
}

void ProfileImageCache::RemoveImageFromCache(const std::string& imageKey) {
    inMemory_.remove_if([&](const auto& entry) { return entry.first == imageKey; });
    std::error_code ignored;
    // The id file may stay, as LoadIconFromDevice looks for the picture first.
    std::filesystem::remove(FileOf(imageKey, ".bytes"), ignored);
}

std::filesystem::path ProfileImageCache::FileOf(const std::string& imageKey,
                                                std::string_view extension) const {
    return folder_ / imageKey / Text(imageKey, "_", CacheVersion, extension);
}

}
