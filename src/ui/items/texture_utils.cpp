/*
 * Scales an image by sampling the source for each target pixel. ResizeTexture maps a target
 * position back to the source by the step, and Sample then takes the nearest pixel, blends four or
 * averages an area, depending on the mode. Colours travel as four floats and are rounded when
 * written.
 */
#include "ui/items/texture_utils.h"

#include <QVector4D>
#include <cmath>

#include "common/numbers/integer.h"

namespace Zedoza::Game::TextureUtils {

namespace {

// Beyond the last column or row, the last one.
QVector4D At(const QImage& image, int x, int y) {
    // Blend reads one column and row further than its position, and rounding up can pass the edge
    // too: at a width of 4, x = 4 reads column 3. Negative positions are not caught here, so
    // callers must not pass them.
    const QRgb color = image.pixel(std::min(x, image.width() - 1), std::min(y, image.height() - 1));
    return QVector4D(qRed(color), qGreen(color), qBlue(color), qAlpha(color));
}

QVector4D Blend(const QImage& image, float x, float y) {
    const int left = static_cast<int>(x), top = static_cast<int>(y);
    const auto along = [&](int row) {
        return At(image, left, row) + (At(image, left + 1, row) - At(image, left, row)) * (x - left);
    };
    // Blends within two rows, then between them: at x = 2.25, y = 1.5, columns 2 and 3 weigh 0.75
    // and 0.25, rows 1 and 2 half each.
    return along(top) + (along(top + 1) - along(top)) * (y - top);
}

QVector4D Mean(const QImage& image, const QRectF& area) {
    // Widens the area to whole pixels and drops those outside the image; a pixel touched in part
    // counts in full. With a step of 2, x = 4 covers 3 to 5, so columns 3 and 4, while x = 0 keeps
    // column 0 alone.
    const QRect pixels = area.toAlignedRect() & image.rect();
    QVector4D sum;
    for (int y = pixels.top(); y <= pixels.bottom(); ++y)
        for (int x = pixels.left(); x <= pixels.right(); ++x) sum += At(image, x, y);
    return sum / static_cast<float>(pixels.width() * pixels.height());
}

QVector4D Sample(const QImage& image, ImageFilterMode mode, float x, float y, QSizeF step) {
    switch (mode) {
        case ImageFilterMode::Nearest: return At(image, RoundToInt(x), RoundToInt(y));
        case ImageFilterMode::Biliner: return Blend(image, x, y);
        case ImageFilterMode::Average:
            return Mean(image, {{x - step.width() / 2, y - step.height() / 2}, step});
    }
    return {};
}

}

QImage ResizeTexture(const QImage& source, ImageFilterMode mode, float scale) {
    const QImage original = source.convertToFormat(QImage::Format_ARGB32);
    QImage resized(RoundToInt(source.width() * scale), RoundToInt(source.height() * scale),
                   QImage::Format_ARGB32);
    // A side that rounds to 0 makes the image null, and the step below would divide by it.
    if (resized.isNull()) return resized;
    // Taken from the rounded size, not from the scale: a width of 10 at 0.33 gives 3 columns and a
    // step of 3.33, which spreads them over the whole source.
    const QSizeF step(1.0 * source.width() / resized.width(), 1.0 * source.height() / resized.height());
    for (int y = 0; y < resized.height(); ++y)
        for (int x = 0; x < resized.width(); ++x) {
            const QVector4D color = Sample(original, mode, x * step.width(), y * step.height(), step);
            resized.setPixel(x, y,
                             qRgba(RoundToInt(color[0]), RoundToInt(color[1]), RoundToInt(color[2]),
                                   RoundToInt(color[3])));
        }
    return resized;
}

}
