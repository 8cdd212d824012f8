/*
 * Draws a foil that is rubbed off with a finger and reports how much is gone. Positions are turned
 * into foil units, 900 to a side, so strokes and progress don't depend on the item's size. Each
 * press or move goes to RubTo, which clears the stroke from the image and separately marks the
 * sample points it covered; the share comes from those points, not from the pixels.
 */
#include "ads/rewards/scratch_surface.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSvgRenderer>
#include <algorithm>

#include "common/texts/qt_text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const QmlType<ScratchSurface> registered;

constexpr int Side = 900;  // units of the foil, as is the next
constexpr double BrushRadius = 100;

// Measures to the nearest point of the stroke, ends included. From (0, 0) to (100, 0), the point
// (150, 0) gives 15000 / 10000, clamped to 1, and so a distance of 50. The value called length is
// squared; at 0, for a mere touch, the division is skipped.
static double Distance(QPointF point, QPointF from, QPointF to) {
    const QPointF stroke = to - from;
    const double length = QPointF::dotProduct(stroke, stroke);
    const double along =
        length > 0 ? std::clamp(QPointF::dotProduct(point - from, stroke) / length, 0.0, 1.0) : 0;
    return QLineF(point, from + along * stroke).length();
}

// Made when it is first needed, with no more pixels than show.
QImage& ScratchSurface::Foil() {
    if (!foil_.isNull()) return foil_;
    const int pixels =
        textureSize().isEmpty() ? Side : textureSize().width() * window()->effectiveDevicePixelRatio();
    foil_ = QImage(pixels, pixels, QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined pixels, which would show wherever the picture leaves gaps.
    foil_.fill(Qt::transparent);
    QPainter painter(&foil_);
    const auto file = FindResource(foilPath_.toStdString(), ".svg");
    if (file) QSvgRenderer(ToQt(file->string())).render(&painter);
    else painter.fillRect(foil_.rect(), Qt::gray);
    return foil_;
}

void ScratchSurface::paint(QPainter* painter) {
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawImage(boundingRect(), Foil());
}

// Both axes are scaled by the width, so the item has to be square. At a width of 300, 150 becomes
// 450.
QPointF ScratchSurface::OnFoil(const QMouseEvent& event) const { return event.position() * Side / width(); }

void ScratchSurface::mousePressEvent(QMouseEvent* event) {
    setKeepMouseGrab(true);  // rubbing scrolls nothing
    // Set first, so that the stroke begins and ends here and doesn't run from where the last one
    // stopped.
    finger_ = OnFoil(*event);
    RubTo(finger_);
}

void ScratchSurface::mouseMoveEvent(QMouseEvent* event) { RubTo(OnFoil(*event)); }

void ScratchSurface::RubTo(QPointF end) {
    const QPointF start = std::exchange(finger_, end);
    QPainter painter(&Foil());
    // Lets the stroke be given in foil units, whatever the number of pixels.
    painter.setWindow(0, 0, Side, Side);
    painter.setRenderHint(QPainter::Antialiasing);
    // Makes pixels transparent, so the pen's colour doesn't matter.
    painter.setCompositionMode(QPainter::CompositionMode_Clear);
    painter.setPen(QPen(Qt::black, 2 * BrushRadius, Qt::SolidLine, Qt::RoundCap));
    if (start == end) painter.drawPoint(end);
    else painter.drawLine(start, end);
    painter.end();
    update();

    for (int sample = 0; sample < Samples * Samples; ++sample) {
        // The middle of a cell in a square grid. If Samples were 10, sample 23 would be column 3
        // of row 2, at (315, 225).
        const QPointF place = QPointF(sample % Samples + 0.5, sample / Samples + 0.5) * Side / Samples;
        // Uses the radius of the pen, so the count matches what is seen. Marks are not taken back,
        // so rubbing a place twice adds nothing.
        if (Distance(place, start, end) <= BrushRadius) erased_.set(sample);
    }
    emit progressed(static_cast<double>(erased_.count()) / erased_.size());
}

}

#include "moc_scratch_surface.cpp"
