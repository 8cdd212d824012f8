#pragma once

#include <QImage>
#include <QQuickPaintedItem>
#include <bitset>

namespace Zedoza::Game {

// A square of foil that a finger rubs away while it is enabled.
class ScratchSurface : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString foil MEMBER foilPath_)  // "Art/Promotions/Foil"

public:
    ScratchSurface() { setAcceptedMouseButtons(Qt::LeftButton); }

    void paint(QPainter* painter) override;

signals:
    void progressed(double erasedShare);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    static constexpr int Samples = 30;  // along a side, where it is measured

    QImage& Foil();
    QPointF OnFoil(const QMouseEvent& event) const;
    void RubTo(QPointF end);

    QString foilPath_;
    QImage foil_;
    QPointF finger_;  // on the foil
    std::bitset<Samples * Samples> erased_;
};

}
