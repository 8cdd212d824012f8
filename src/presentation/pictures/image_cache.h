#pragma once

#include <QCoroTask>
#include <QImage>
#include <filesystem>
#include <string>
#include <utility>

namespace Zedoza::Game {

// Pictures that the operators keep on the web: news, promotions, gift cards. Each is downloaded once and kept
// on the device as bare pixels, which need no decoding. Nothing stays in memory.
class ImageCache {
public:
    explicit ImageCache(std::filesystem::path dataFolder) : folder_(std::move(dataFolder)) {}

    bool EnableCache = true;  // false: every load downloads

    QCoro::Task<QImage> LoadImage(std::string url) const;  // a null image where it can't be had

private:
    std::filesystem::path folder_;
};

}
