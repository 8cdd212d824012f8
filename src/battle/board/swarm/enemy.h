#pragma once

#include <QColor>
#include <string>
#include <vector>

#include "battle/board/swarm/health_bar.h"
#include "common/numbers/vector2.h"

namespace schema {
class GeneralConfigComponent;
enum DebuffType : int;
}

namespace Zedoza::Game {

class SpriteAtlas;
class SpriteBatch;
struct EnemyInfo;

// The colours of a health bar.
struct HealthBarLooks {
    QColor fill, trail;
};

// How one enemy looks: it walks, flinches when hit and wears the marks of its debuffs.
class Enemy {
public:
    enum class Direction { Down, Up, Left, Right };

    Enemy(const EnemyInfo& info, const schema::GeneralConfigComponent& config);

    void Follow(const EnemyInfo& info);
    void MoveTo(Vector2 position);
    void Advance(float seconds);
    void AdvanceWalk(float seconds);  // stands still while the battle is paused
    void Draw(SpriteBatch& batch, SpriteAtlas& atlas, const HealthBarLooks& looks) const;

    bool IsShowingHit() const;
    Vector2 Position() const { return position_; }
    Direction Facing() const { return direction_; }

private:
    struct DebuffMark {
        schema::DebuffType type;
        std::string art;
    };
    void UpdateDebuffMarks(const EnemyInfo& info);

    std::string art_;
    QColor resistance_;  // invalid: it resists nothing
    Vector2 position_;
    Direction direction_ = Direction::Down;
    float speedPercentage_ = 1;  // what slows leave of its speed
    float walkTime_ = 0;         // seconds
    float sinceFlinch_ = 1;      // seconds
    HealthBar healthBar_;
    std::vector<DebuffMark> debuffMarks_;
};

}
