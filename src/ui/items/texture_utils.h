#pragma once

#include <QImage>

namespace Zedoza::Game::TextureUtils {

enum class ImageFilterMode { Nearest, Biliner, Average };

// A copy whose sides are scaled, each to the nearest whole number, halves to even.
// Waits for pictures that are made smaller on the device.
QImage ResizeTexture(const QImage& source, ImageFilterMode mode, float scale);

}
