#pragma once

#include <QQuickItem>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/board/swarm/enemy.h"
#include "battle/board/swarm/floating_texts.h"
#include "battle/board/swarm/sprite_atlas.h"
#include "battle/board/swarm/sprite_batch.h"

namespace Zedoza::Game {

struct GameLoopState;

// Everything on the board that comes in swarms: enemies with their health, shots, impacts and numbers. Its
// origin is the middle of the board. Drawing by raster leaves it out.
class Swarm : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor healthColor MEMBER healthColor_)
    Q_PROPERTY(QColor lostHealthColor MEMBER lostHealthColor_)
    Q_PROPERTY(QColor textEdgeColor MEMBER textEdgeColor_)
    Q_PROPERTY(QString textFamily MEMBER textFamily_)

public:
    Swarm() { setFlag(ItemHasContents); }

    void componentComplete() override;

    // Draws everything that a battle may bring, so that no frame has to wait for it.
    void Prepare(const GameLoopState& state);
    void SetResolution(double pixelsPerBoardUnit);

    void UpdateState(const GameLoopState& state);
    void Advance(float seconds);
    void SetPaused(bool isPaused) { isPaused_ = isPaused; }
    void Clear();

    FloatingTexts Texts;

    std::size_t EnemyCount() const { return enemies_.size(); }

protected:
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData*) override;

private:
    struct Shot {
        const std::string* art;
        Vector2 position;
    };
    // Plays its frames once.
    struct Effect {
        std::string art;
        Vector2 position;
        std::optional<std::int32_t> enemyId;  // whom it follows, and leaves with
        float time = 0;                       // seconds
    };

    bool IsMoving() const;
    void UpdateEnemies(const GameLoopState& state);
    void FollowEnemies();
    void UpdateProjectiles(const GameLoopState& state);
    void Draw();
    void DrawCentered(const Sprite& sprite, Vector2 position);

    QColor healthColor_, lostHealthColor_, textEdgeColor_;
    QString textFamily_;

    std::map<std::int32_t, Enemy> enemies_;  // by id
    std::vector<Shot> shots_;
    std::vector<Effect> effects_;
    bool isPaused_ = false;

    SpriteAtlas atlas_;
    SpriteBatch batch_;
};

}
