#pragma once

#include <QCoroTask>
#include <QImage>
#include <string>

namespace Zedoza::Game {

// Longer sides are refused unread: a few kilobytes can unpack to gigabytes.
inline constexpr int MaxPictureSide = 4096;

// A picture from outside the game.
struct FetchedPicture {
    QImage image = {};       // null on failure
    std::string bytes = {};  // its file
    std::string error = {};  // for the log; never holds the address
};

// What is taken from whom. A longer file or side is refused unread.
struct PictureLimits {
    int side = MaxPictureSide;
    std::int64_t fileSize = 64 << 20;  // bytes
};

// Takes PNG and JPEG alone: other kinds can refer to files of the device.
QCoro::Task<FetchedPicture> DecodePicture(std::string bytes, PictureLimits limits = {});
QCoro::Task<FetchedPicture> DownloadPicture(std::string url,
                                            PictureLimits limits = {});  // web addresses only

std::string EncodeToPng(const QImage& image);

}
