#pragma once

#include <QColor>
#include <QQuickPaintedItem>
#include <QUrl>
#include <vector>

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

struct PathInfo;

// The ground of a stage: its picture, and on it the path that enemies walk, a band of trodden earth with
// round corners. Painted once into one texture. Its middle is the board's.
class PathLine : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double thickness MEMBER thickness_)  // half of the path's width
    Q_PROPERTY(double edge MEMBER edge_)
    Q_PROPERTY(QColor edgeColor MEMBER edgeColor_)
    Q_PROPERTY(QColor shadeColor MEMBER shadeColor_)
    Q_PROPERTY(QUrl earth MEMBER earth_)  // an SVG tile

    Q_PROPERTY(QUrl background MEMBER background_ NOTIFY backgroundChanged)

public:
    PathLine() { setOpaquePainting(true); }

    void SetStage(const QUrl& background, const PathInfo& path);
    void Clear();
    void SetResolution(double pixelsPerBoardUnit);

    const std::vector<Vector2>& LinePoints() const { return linePoints_; }

    void paint(QPainter* painter) override;

signals:
    void backgroundChanged();

private:
    void PaintPath(QPainter& painter) const;

    double thickness_ = 0;
    double edge_ = 0;
    QColor edgeColor_, shadeColor_;
    QUrl earth_;
    QUrl background_;
    std::vector<Vector2> linePoints_;
};

}
