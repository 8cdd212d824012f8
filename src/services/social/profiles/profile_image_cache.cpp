#include "services/social/profiles/profile_image_cache.h"

#include <algorithm>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"

namespace Zedoza::Services::Social {

static const Logger log("Zedoza.Services.Social.ProfileImageCache");

constexpr int CacheVersion = 18;
// Another player chose the picture, and a whole list of them may have to be decoded and painted at once. What
// we upload ourselves is 256 pixels wide.
constexpr Game::PictureLimits Limits{.side = 512, .fileSize = 1 << 20};

QCoro::Task<QImage> ProfileImageCache::LoadProfileImage(std::string url, std::string imageKey,
                                                        std::string imageId) {
    if (imageKey.empty()) imageKey = HashUtils::CreateMD5(url);
    if (const auto download = downloads_.find(imageKey); download != downloads_.end())
        co_return co_await download->second.Task();

    QImage icon = FindInMemory(imageKey);
    if (icon.isNull()) icon = LoadIconFromDevice(imageKey, imageId);
    if (icon.isNull()) co_return co_await DownloadIcon(url, imageKey, imageId);
    CacheIcon(imageKey, icon);
    co_return icon;
}

QImage ProfileImageCache::FindInMemory(const std::string& imageKey) const {
    const auto found = std::ranges::find(inMemory_, imageKey, &std::pair<std::string, QImage>::first);
    return found == inMemory_.end() ? QImage() : found->second;
}

QImage ProfileImageCache::LoadIconFromDevice(const std::string& imageKey, const std::string& imageId) const {
    const auto imageFile = FileOf(imageKey, ".bytes");
    const auto idFile = FileOf(imageKey, ".txt");
    const auto fail = [&](std::string_view error) {
        log.Error("Failed to load image from device\nPATH: ", imageFile.string(), "\nERROR: ", error);
        return QImage();
    };
    try {
        if (!GameFile::ExistsWithLength(imageFile)) return {};
        if (!imageId.empty() &&
            (!GameFile::ExistsWithLength(idFile) || GameFile::ReadAllText(idFile) != imageId))
            return {};
        const Game::FetchedPicture picture = Game::DecodePicture(GameFile::ReadAllText(imageFile), Limits);
        return picture.image.isNull() ? fail(picture.error) : picture.image;
    } catch (const FileError& error) {
        return fail(error.what());
    }
}

QCoro::Task<QImage> ProfileImageCache::DownloadIcon(std::string url, std::string imageKey,
                                                    std::string imageId) {
    const CompletionSource<QImage> download = downloads_[imageKey];
    const Game::FetchedPicture picture = co_await Game::DownloadPicture(url, Limits);
    if (picture.image.isNull()) {
        log.Error("Failed to download icon from device\nURL: ", WithoutQuery(url),
                  "\nERROR: ", picture.error);
    } else {
        CacheIcon(imageKey, picture.image);
        SaveToDevice(picture.bytes, imageKey, imageId);
    }
    downloads_.erase(imageKey);
    download.SetResult(picture.image);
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
    GameFile::WriteAllText(FileOf(imageKey, ".bytes"), bytes);
    if (!imageId.empty()) GameFile::WriteAllText(FileOf(imageKey, ".txt"), imageId);
} catch (const std::runtime_error& error) {  // a full disk costs only a download
    log.Error("Failed to save image to device ", error.what());
}

void ProfileImageCache::RemoveImageFromCache(const std::string& imageKey) {
    inMemory_.remove_if([&](const auto& entry) { return entry.first == imageKey; });
    std::error_code ignored;
    std::filesystem::remove(FileOf(imageKey, ".bytes"), ignored);
}

std::filesystem::path ProfileImageCache::FileOf(const std::string& imageKey,
                                                std::string_view extension) const {
    return folder_ / imageKey / Text(imageKey, "_", CacheVersion, extension);
}

}
