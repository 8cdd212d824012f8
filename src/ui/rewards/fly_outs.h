#pragma once

#include <QPointer>
#include <string>

#include "ui/rewards/flight.h"

namespace Zedoza::Game {

// A coin that pops up at one place and flies along a curve to another, such as its counter.
class Doober : public Flight {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QPointF from MEMBER from_ NOTIFY changed)
    Q_PROPERTY(QPointF to MEMBER to_ NOTIFY changed)
    Q_PROPERTY(QQuickItem* clone READ Clone NOTIFY changed)  // its likeness flies in place of the icon

public:
    static constexpr std::string_view CoinLayout = "UI/Doober";

    // With autoPlay they answer when it is almost there: the moment to count it in. Null if it is gone by
    // then.
    static QCoro::Task<Doober*> Spawn(const QQuickItem& from, const QQuickItem& to, bool autoPlay = true,
                                      std::string_view layout = CoinLayout);
    // Waits for a reward that flies as its own picture.
    static QCoro::Task<Doober*> SpawnClone(QQuickItem& source, const QQuickItem& to, bool autoPlay = true);
    // Between two points of the window.
    static QCoro::Task<Doober*> Spawn(QPointF from, QPointF to, bool autoPlay, QQuickItem* clone,
                                      std::string layout);

    QCoro::Task<bool> Play() { return Start(); }
    QQuickItem* Clone() const { return clone_; }

signals:
    void changed();

private:
    QPointF from_, to_;
    QPointer<QQuickItem> clone_;
};

// A gift that flies to the middle of the screen and bursts.
class FlyingGift : public Flight {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QPointF from MEMBER from_ NOTIFY changed)

public:
    // From a point of the window. Answers true when the burst fills the screen: the moment to show what it
    // held.
    // Waits for a present on the board.
    static QCoro::Task<bool> FlyToCenterScreen(QQuickItem& container, QPointF position);

signals:
    void changed();

private:
    QPointF from_;
};

}
