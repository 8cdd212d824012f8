/*
 * Draws an SVG file at its default size times a scale, on a transparent image of at least one
 * pixel each way.
 */
#include "presentation/pictures/svg_image.h"

#include <QPainter>
#include <QSvgRenderer>

namespace Zedoza::Game {

QImage RenderSvg(const QString& file, double scale) {
    QSvgRenderer svg(file);
    if (!svg.isValid()) return {};
    QImage image((QSizeF(svg.defaultSize()) * scale).toSize().expandedTo({1, 1}),
                 QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    svg.render(&painter);
    return image;
}

}
