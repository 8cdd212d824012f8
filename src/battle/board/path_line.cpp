/*
 * Paints the stage's ground with the path on it, and tells whether a place lies on the path.
 * SetStage comes first, since it picks the pictures and clears the old lines; AddPath then adds
 * one line for each path. The ground is rendered on order, and repeated calls of SetResolution
 * swap in a new picture once it is ready. Painting and IsOnPath share lines_ and thickness_, so
 * what is seen and what counts agree.
 */
#include "battle/board/path_line.h"

#include <QPainter>
#include <QQmlFile>
#include <QQuickWindow>

#include "battle/board/viewport_manager.h"
#include "presentation/asset_manager.h"
#include "presentation/pictures/rendering.h"
#include "presentation/pictures/svg_image.h"
#include "presentation/qml/qml_type.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "simulation/state/board_layout.h"

namespace Zedoza::Game {

static const QmlType<PathLine> registered;

// Relies on each piece beginning where the one before ended, as only the first start is taken. A
// straight piece adds its end, a curved one 9 points between and its end: one of each gives 2 + 10
// = 12 points.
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

void PathLine::SetStage(const std::string& background) {
    const AssetManager& assets = *ServiceLocator::AssetManager;
    const auto find = [&](const std::string& part) {
        // Each part is looked up by itself, so a stage may bring its own path and still use the
        // plain thicket.
        const bool isItsOwn = FindResource(background + part, ".svg").has_value();
        return assets.FindSprite((isItsOwn ? background : plainStage_.toStdString()) + part);
    };
    background_ = assets.FindSprite(background);
    earth_ = find("_Path");
    thicket_ = find("_Thicket");
    // Clear also hides the item, so it has to come before setVisible.
    Clear();
    setVisible(true);
    ground_ = OrderGround();
    // Drops an order for the former background, which would otherwise replace the new one.
    nextGround_ = nullptr;
    setTextureSize(resolution_);
    update();
}

// Needs a path with at least one piece, as first() and last() want a point.
void PathLine::AddPath(const PathInfo& path) {
    QPolygonF line;
    for (const Vector2 point : GetLinePoints(path)) line << QPointF(point.x, -point.y);
    lines_.addPolygon(line);
    ends_ << line.first() << line.last();
    emit stageChanged();
    update();
}

void PathLine::Clear() {
    lines_.clear();
    ends_.clear();
    emit stageChanged();
    setVisible(false);
}

// thickness_ is half the path's width, so the pen is twice that. Flat caps end the path exactly at
// its first and last points.
bool PathLine::IsOnPath(QPointF place) const {
    return QPainterPathStroker(QPen(Qt::black, 2 * thickness_, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin))
        .createStroke(lines_)
        .contains(place);
}

void PathLine::SetResolution(double pixelsPerBoardUnit) {
    // Qt gives a painted item this many pixels for each of the screen's own.
    const QSize pixels = (size() * pixelsPerBoardUnit / window()->effectiveDevicePixelRatio()).toSize();
    // The new size is stored before OrderGround reads it. Until the picture is ready the old one
    // stays, at its old texture size, and the next call asks again.
    if (std::exchange(resolution_, pixels) != pixels) nextGround_ = OrderGround();
    if (!nextGround_ || !nextGround_->WaitUntil({})) return;
    ground_ = std::exchange(nextGround_, nullptr);
    setTextureSize(resolution_);
    update();
}

void PathLine::paint(QPainter* painter) {
    painter->setRenderHint(QPainter::Antialiasing);
    PaintGround(*painter);
    // The lines are measured from the board's middle, the ground from the item's top left corner.
    painter->translate(width() / 2, height() / 2);
    PaintPath(*painter);
}

// Before it is painted, so that another thread can begin.
std::shared_ptr<Rendering> PathLine::OrderGround() const {
    if (background_.isEmpty() || height() <= 0) return nullptr;
    const QSizeF stage(width(), ViewportManager::DefaultScreenHeight);
    // Goes back from the texture's size to pixels per board unit: 750 high at a pixel ratio of 2,
    // for an item 1000 high, gives 1.5.
    const double resolution = resolution_.height() * window()->effectiveDevicePixelRatio() / height();
    return Rendering::Order(QQmlFile::urlToLocalFileOrQrc(background_), (stage * resolution).toSize(),
                            Rendering::Fit::Crop);
}

// The darkest colour of each column, so that no star or snowflake is drawn out into a line.
static QImage DarkestRow(const QImage& strip) {
    QImage row = strip.copy(0, 0, strip.width(), 1);
    for (int y = 1; y < strip.height(); ++y)
        for (int x = 0; x < strip.width(); ++x)
            if (qGray(strip.pixel(x, y)) < qGray(row.pixel(x, 0))) row.setPixel(x, 0, strip.pixel(x, y));
    return row;
}

// The last bushes go on as in still water, and fade into the dark between them.
static void PaintReflection(QPainter& painter, const QImage& ground, const QRectF& below,
                            double stageHeight) {
    // As many rows as keep the stage's scale: 1500 rows for a stage 1000 high give 150 for a strip
    // of 100.
    const int rows = qRound(ground.height() * below.height() / stageHeight);
    painter.drawImage(below, ground.copy(0, ground.height() - rows, ground.width(), rows).mirrored());
    QColor dark = ground.pixelColor(ground.width() / 2, ground.height() - 1);
    QLinearGradient dusk(below.topLeft(), below.bottomLeft());
    // Set before the alpha becomes 0, so that both ends share one colour and just the opacity
    // changes.
    dusk.setColorAt(1, dark);
    dark.setAlpha(0);
    dusk.setColorAt(0, dark);
    painter.fillRect(below, dusk);
}

void PathLine::PaintGround(QPainter& painter) const {
    constexpr double StageHeight = ViewportManager::DefaultScreenHeight;
    if (!ground_ || ground_->Image().isNull()) return;
    const QImage& ground = ground_->Image();
    const double beyond = (height() - StageHeight) / 2;
    const QRectF stage(0, beyond, width(), StageHeight);
    // The extra row keeps the strip from being empty when the picture is less than 128 rows high.
    const QImage sky = DarkestRow(ground.copy(0, 0, ground.width(), ground.height() / 128 + 1));
    painter.drawImage(QRectF(0, 0, width(), height() / 2), sky);
    PaintReflection(painter, ground, {0, stage.bottom(), width(), beyond}, StageHeight);
    // Drawn after the sky, which reaches down to the middle and would cover the stage's upper
    // half.
    painter.drawImage(stage, ground);
}

// A brush whose tile has the size of its picture, as sharp as the painter draws.
static QBrush TileBrush(const QUrl& picture, double resolution) {
    // Rendered larger by the resolution and shrunk by the same factor, so the tile keeps its size
    // but gains detail.
    QBrush brush(RenderSvg(QQmlFile::urlToLocalFileOrQrc(picture), resolution));
    brush.setTransform(QTransform::fromScale(1 / resolution, 1 / resolution));
    return brush;
}

void PathLine::PaintPath(QPainter& painter) const {
    const auto stroke = [&](const QBrush& brush, double halfWidth) {
        painter.strokePath(lines_, QPen(brush, 2 * halfWidth, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
    };
    const QPointF shadow(6, 10);
    painter.translate(shadow);
    stroke(shadeColor_, thickness_ + edge_);
    painter.translate(-shadow);
    const QBrush earth = TileBrush(earth_, painter.transform().m11());
    // Three strokes make the border: with thickness_ 40 and edge_ 5, earth 80 wide, the edge
    // colour over it, then earth 70 wide, which leaves 5 on either side.
    stroke(earth, thickness_);
    stroke(edgeColor_, thickness_);  // lets the earth show through, and so suits any
    stroke(earth, thickness_ - edge_);
}

}

#include "moc_path_line.cpp"
