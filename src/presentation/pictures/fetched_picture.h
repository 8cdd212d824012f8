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

// Takes PNG and JPEG alone: other kinds can refer to files of the device.
FetchedPicture DecodePicture(std::string bytes);
QCoro::Task<FetchedPicture> DownloadPicture(std::string url);  // web addresses only

std::string EncodeToPng(const QImage& image);

}
