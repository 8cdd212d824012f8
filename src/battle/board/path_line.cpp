#include "battle/board/path_line.h"

#include <QPainter>
#include <QPainterPath>
#include <QSvgRenderer>

#include "battle/board/svg_image.h"
#include "battle/simulation/board_layout.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<PathLine> registered;

static std::vector<Vector2> GetLinePoints(const PathInfo& path) {
    constexpr int roundness = 10;  // pieces of a quarter circle
    std::vector<Vector2> points;
    for (const PathPointInfo& piece : path.pathPointInfos) {
        if (points.empty()) points.push_back(piece.startPosition);
        const int steps = piece.circle ? roundness : 1;
        const float stepLength = (piece.pathEnd - piece.pathStart) / static_cast<float>(steps);
        for (int i = 1; i < steps; ++i)
            points.push_back(path.GetPathPosition(piece.pathStart + stepLength * static_cast<float>(i)));
        points.push_back(piece.endPosition);
    }
    return points;
}

void PathLine::SetStage(const QUrl& background, const PathInfo& path) {
    background_ = background;
    linePoints_ = GetLinePoints(path);
    setVisible(true);
    emit backgroundChanged();
    update();
}

void PathLine::Clear() {
    linePoints_.clear();
    setVisible(false);
}

void PathLine::SetResolution(double pixelsPerBoardUnit) {
    const QSize pixels = (size() * pixelsPerBoardUnit).toSize();
    if (pixels == textureSize()) return;
    setTextureSize(pixels);
    update();
}

void PathLine::paint(QPainter* painter) {
    painter->setRenderHint(QPainter::Antialiasing);
    QSvgRenderer(background_.toLocalFile()).render(painter, boundingRect());
    painter->translate(width() / 2, height() / 2);
    if (linePoints_.size() > 1) PaintPath(*painter);
}

// A brush whose tile has the size of its picture, as sharp as the painter draws.
static QBrush TileBrush(const QUrl& picture, double resolution) {
    QBrush brush(RenderSvg(picture.toLocalFile(), resolution));
    brush.setTransform(QTransform::fromScale(1 / resolution, 1 / resolution));
    return brush;
}

void PathLine::PaintPath(QPainter& painter) const {
    QPolygonF line;
    for (const Vector2 point : linePoints_) line << QPointF(point.x, -point.y);
    QPainterPath path;
    path.addPolygon(line);

    const auto stroke = [&](const QBrush& brush, double halfWidth) {
        painter.strokePath(path, QPen(brush, 2 * halfWidth, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
    };
    const QPointF shadow(6, 10);
    painter.translate(shadow);
    stroke(shadeColor_, thickness_ + edge_);
    painter.translate(-shadow);
    stroke(edgeColor_, thickness_);
    stroke(TileBrush(earth_, painter.transform().m11()), thickness_ - edge_);
}

}

#include "moc_path_line.cpp"
