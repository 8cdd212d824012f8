#pragma once

#include <QImage>
#include <QQuickPaintedItem>
#include <vector>

#include "devtools/stage_editor/stage_editor.h"

namespace Zedoza::Game {

// Draws what a StageEditor holds, and hands it the mouse. It is as high as the board, whose middle is its
// own.
class StageCanvas : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor gridLineColor MEMBER gridLineColor_)
    Q_PROPERTY(QColor middleGridLineColor MEMBER middleGridLineColor_)
    Q_PROPERTY(QColor pathLineColor MEMBER pathLineColor_)
    Q_PROPERTY(QColor handlePathNormalColor MEMBER handlePathNormalColor_)
    Q_PROPERTY(QColor handleTowerNormalColor MEMBER handleTowerNormalColor_)
    Q_PROPERTY(QColor handleMBNormalColor MEMBER handleMBNormalColor_)
    Q_PROPERTY(QColor handleHoverColor MEMBER handleHoverColor_)
    Q_PROPERTY(QColor handleSelectedColor MEMBER handleSelectedColor_)
    Q_PROPERTY(QColor handleTextColor MEMBER handleTextColor_)
    Q_PROPERTY(QColor mergeBoardBkgColor MEMBER mergeBoardBkgColor_)
    Q_PROPERTY(QColor mergeBoardCellColor MEMBER mergeBoardCellColor_)
    Q_PROPERTY(QColor offScreenColor MEMBER offScreenColor_)  // over what a phone doesn't show
    Q_PROPERTY(QString textFamily MEMBER textFamily_)

public:
    StageCanvas();

    StageEditor* Editor = nullptr;  // borrowed; without one there is nothing to see
    QImage Ground;
    std::vector<QImage> TileSprites;

    QPointF FromBoard(Vector2 position) const;
    void paint(QPainter* painter) override;

signals:
    void edited();

protected:
    void hoverMoveEvent(QHoverEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {}  // comes on top of the second press
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    QTransform BoardToItem() const;
    Vector2 ToBoard(QPointF position) const;

    void DrawTiles(QPainter& painter, const QRectF& sight) const;
    void DrawGridLines(QPainter& painter, const QRectF& sight) const;
    void PlaceMergeBoard(QPainter& painter, const StageData::MergeBoard& board) const;
    void PlaceHandles(QPainter& painter, StageEditor::Editing editing, const QColor& normalColor) const;

    QColor gridLineColor_, middleGridLineColor_, pathLineColor_, offScreenColor_;
    QColor handlePathNormalColor_, handleTowerNormalColor_, handleMBNormalColor_;
    QColor handleHoverColor_, handleSelectedColor_, handleTextColor_;
    QColor mergeBoardBkgColor_, mergeBoardCellColor_;
    QString textFamily_;

    std::optional<QPointF> pressedAt_;  // in the window, until the mouse has gone far enough for a drag
};

}
