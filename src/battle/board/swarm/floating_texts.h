#pragma once

#include <QColor>
#include <cstdint>
#include <string>
#include <vector>

#include "common/numbers/big_double.h"
#include "common/numbers/vector2.h"

namespace schema {
class GeneralConfigComponent;
}

namespace Zedoza::Game {

class SpriteAtlas;
class SpriteBatch;
struct EnemyInfo;

// The numbers that rise from enemies: damage, healing and coins. While one rises, more of the same kind to the same
// enemy adds to it.
class FloatingTexts {
public:
    static constexpr float DamageTextLifeTimeBase = 1;  // seconds, in which a text rises
    static constexpr float DamageTextFadeTime = 0.35f;  // seconds that follow

    void SetSpeed(float multiplier) { damageTextLifeTime_ = DamageTextLifeTimeBase / multiplier; }
    // What happened to the enemy in this step.
    void Spawn(const EnemyInfo& enemy, const schema::GeneralConfigComponent& config);
    void Advance(float seconds);
    void Draw(SpriteBatch& batch, SpriteAtlas& atlas) const;

    void Clear() { texts_.clear(); }
    std::size_t Count() const { return texts_.size(); }

private:
    struct Sum {
        std::int32_t enemyId = -1;
        int kind = 0;  // of damage, or healing
        BigDouble amount;
    };
    struct FloatingText {
        std::string text;
        QColor color;
        Vector2 fromPos, toPos;
        Sum sum = {};
        float scale = 1;
        bool showsCoin = false;  // behind the text
        float timeLeft = 0;      // seconds
        bool fadingOut = false;
        Vector2 position = fromPos;
        float alpha = 1;
    };

    void SpawnSum(const EnemyInfo& enemy, int kind, const BigDouble& amount, QColor color);
    void FindRoom(FloatingText& text, Vector2 origin);

    float damageTextLifeTime_ = DamageTextLifeTimeBase;
    std::vector<FloatingText> texts_;
    bool isNextOnTheLeft_ = false;
};

}
