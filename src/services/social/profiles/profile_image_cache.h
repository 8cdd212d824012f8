#pragma once

#include <QCoroTask>
#include <QImage>
#include <cstddef>
#include <filesystem>
#include <list>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "runtime/tasks/tasks.h"

namespace Zedoza::Services::Social {

// Players' pictures: the latest ones in memory, all of them on the device. A picture that leaves the memory
// lives on for whoever shows it.
class ProfileImageCache {
public:
    static constexpr std::size_t MaxCachedImages = 50;

    explicit ProfileImageCache(const std::filesystem::path& dataFolder) : folder_(dataFolder / "Images") {}

    // The key names the picture and its folder; without one the address's digest does. The id tells its
    // versions on the device apart. A null image where it can't be had.
    QCoro::Task<QImage> LoadProfileImage(std::string url, std::string imageKey = {},
                                         std::string imageId = {});

    void CacheIcon(const std::string& imageKey, QImage icon);
    void SaveToDevice(std::string_view bytes, const std::string& imageKey, const std::string& imageId) const;
    void RemoveImageFromCache(const std::string& imageKey);

private:
    QImage FindInMemory(const std::string& imageKey) const;
    QCoro::Task<QImage> LoadIconFromDevice(std::string imageKey, std::string imageId) const;
    QCoro::Task<QImage> DownloadIcon(std::string url, std::string imageKey, std::string imageId) const;
    std::filesystem::path FileOf(const std::string& imageKey, std::string_view extension) const;

    std::filesystem::path folder_;
    std::list<std::pair<std::string, QImage>> inMemory_;  // by key, the most recently used first
    std::map<std::string, CompletionSource<QImage>> loads_;
};

}
