#pragma once

#include <QColor>
#include <QPainterPath>
#include <QQuickPaintedItem>
#include <QUrl>
#include <memory>
#include <string>

namespace Zedoza::Game {

class Rendering;
struct PathInfo;

// The ground of a stage: its picture, and on it the path that enemies walk, a band of trodden earth with
// round corners. Painted once into one texture. Its middle is the board's. Where it is higher than the stage,
// the sky goes on above the picture, and its mirror image below.
class PathLine : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double thickness MEMBER thickness_)  // half of the path's width
    Q_PROPERTY(double edge MEMBER edge_)
    Q_PROPERTY(QColor edgeColor MEMBER edgeColor_)
    Q_PROPERTY(QColor shadeColor MEMBER shadeColor_)
    Q_PROPERTY(QString plainStage MEMBER plainStage_)  // lends these two to stages without their own
    Q_PROPERTY(QUrl thicket MEMBER thicket_ NOTIFY stageChanged)      // what hides the ends of the path
    Q_PROPERTY(QList<QPointF> ends MEMBER ends_ NOTIFY stageChanged)  // from the middle

public:
    PathLine() { setOpaquePainting(true); }

    // "Art/Board/Mirefen" brings its own earth as "Art/Board/Mirefen_Path", and "Art/Board/Mirefen_Thicket".
    void SetStage(const std::string& background);
    void AddPath(const PathInfo& path);  // a duel has two
    void Clear();
    bool IsOnPath(QPointF place) const;  // from the middle
    // Each frame. A new one shows once the ground is rendered for it, so that no frame waits for that.
    void SetResolution(double pixelsPerBoardUnit);

    void paint(QPainter* painter) override;

signals:
    void stageChanged();

private:
    std::shared_ptr<Rendering> OrderGround() const;
    void PaintGround(QPainter& painter) const;
    void PaintPath(QPainter& painter) const;

    double thickness_ = 0;
    double edge_ = 0;
    QColor edgeColor_, shadeColor_;
    QString plainStage_;
    QUrl background_, earth_, thicket_;
    QList<QPointF> ends_;
    QSize resolution_;  // the texture's size to come
    std::shared_ptr<Rendering> ground_, nextGround_;
    QPainterPath lines_;
};

}
