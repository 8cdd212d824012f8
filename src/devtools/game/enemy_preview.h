/*
 * Offers a Qt Quick item that shows one animated enemy outside a battle. QML sets the etid,
 * heading and health colour; the first two raise changed, which spawns the enemy afresh, while the
 * colour is simply read at the next paint.
 */
#pragma once

#include <QQuickItem>
#include <optional>

#include "battle/board/motion/frame_clock.h"
#include "battle/board/swarm/enemy.h"
#include "battle/board/swarm/sprite_batch.h"

namespace Zedoza::Game {

// One enemy walking on the spot, drawn as the board draws it.
class EnemyPreview : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int enemyEtid MEMBER enemyEtid_ NOTIFY changed)  // 0: nobody
    Q_PROPERTY(QPointF heading MEMBER heading_ NOTIFY changed)  // y grows upward
    Q_PROPERTY(QColor healthColor MEMBER healthColor_)

public:
    EnemyPreview();

    const std::optional<Enemy>& Shown() const { return enemy_; }

signals:
    void changed();

protected:
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData*) override;

private:
    void SpawnEnemy();
    void Walk(float seconds);

    int enemyEtid_ = 0;
    QPointF heading_;
    QColor healthColor_;
    // Empty while enemyEtid_ is 0.
    std::optional<Enemy> enemy_;
    SpriteAtlas atlas_;
    SpriteBatch batch_;
    // Its callback uses the members above. As the last one declared, the clock is destroyed first,
    // so it is gone before they are.
    FrameClock clock_{[this](float seconds) { Walk(seconds); }};
};

}
