#include "battle/board/swarm/floating_texts.h"

#include <QRandomGenerator>
#include <QString>
#include <algorithm>

#include "battle/board/motion/easing.h"
#include "battle/board/swarm/damage_color.h"
#include "battle/board/swarm/sprite_batch.h"
#include "common/texts/qt_text.h"
#include "player/idle_number_format.h"
#include "schema/content/battle_config.pb.h"
#include "simulation/elements/enemy_info.h"

namespace Zedoza::Game {

// Board units.
constexpr float FloatingTextYStartOffset = 50;
constexpr float FloatingTextXMovement = 20;
constexpr float FloatingTextYMovementMin = 50;
constexpr float FloatingTextYMovementMax = 100;
constexpr float CoinTextYMovement = 25;

static float RandomBetween(float low, float high) {
    return low + (high - low) * static_cast<float>(QRandomGenerator::global()->generateDouble());
}

void FloatingTexts::Spawn(const EnemyInfo& enemy, const schema::GeneralConfigComponent& config) {
    if (enemy.HasFlag(EnemyInfo::Damaged))
        for (const AppliedDamage& applied : enemy.appliedDamage) {
            std::string text = IdleNumberFormat::Format(applied.damage);
            if (text == "0") continue;  // a graze; it would look like a failure
            SpawnFloatingText(std::move(text), GetColor(config.damage_text_colors(), applied.damageType),
                              enemy.position);
        }
    if (enemy.HasFlag(EnemyInfo::Healed) && enemy.appliedHealing > 0)
        SpawnFloatingText("+" + IdleNumberFormat::Format(enemy.appliedHealing),
                          GetColor(config.heal_text_color()), enemy.position);
    if (enemy.HasFlag(EnemyInfo::Dead) && enemy.coinReward > 0)
        texts_.push_back({.text = "+" + IdleNumberFormat::Format(enemy.coinReward),
                          .color = GetColor(config.coin_text_color()),
                          .fromPos = enemy.position,
                          .toPos = enemy.position + Vector2{0, CoinTextYMovement},
                          .showsCoin = true,
                          .timeLeft = damageTextLifeTime_});
}

void FloatingTexts::SpawnFloatingText(std::string text, QColor color, Vector2 origin) {
    const Vector2 from = origin + Vector2{0, FloatingTextYStartOffset};
    const Vector2 to = from + Vector2{RandomBetween(-FloatingTextXMovement, FloatingTextXMovement),
                                      RandomBetween(FloatingTextYMovementMin, FloatingTextYMovementMax)};
    texts_.push_back({.text = std::move(text),
                      .color = color,
                      .fromPos = from,
                      .toPos = to,
                      .timeLeft = damageTextLifeTime_});
}

void FloatingTexts::Advance(float seconds) {
    std::erase_if(texts_, [&](FloatingText& text) {
        text.timeLeft -= seconds;
        if (text.timeLeft <= 0) {
            if (text.fadingOut) return true;
            text.fadingOut = true;
            text.timeLeft = DamageTextFadeTime;
        } else if (text.fadingOut) {
            text.alpha = text.timeLeft / DamageTextFadeTime;
        } else {
            text.position =
                text.fromPos + (text.toPos - text.fromPos) * EaseOut(1 - text.timeLeft / damageTextLifeTime_);
        }
        return false;
    });
}

void FloatingTexts::Draw(SpriteBatch& batch, SpriteAtlas& atlas) const {
    constexpr double coinSize = 44;  // board units
    for (const FloatingText& text : texts_) {
        const auto characters = ToQt(text.text).toUcs4();
        double width = text.showsCoin ? coinSize : 0;
        for (const char32_t character : characters) width += atlas.Character(character).advance;

        SpriteBatch::Looks looks{.tint = text.color};
        looks.tint.setAlphaF(looks.tint.alphaF() * text.alpha);
        QPointF pen(text.position.x - width / 2, -text.position.y);
        for (const char32_t character : characters) {
            const Glyph& glyph = atlas.Character(character);
            batch.Add(glyph.sprite, {pen + glyph.offset, glyph.sprite.size}, looks);
            pen.rx() += glyph.advance;
        }
        if (!text.showsCoin) continue;
        looks.tint = QColor::fromRgbF(1, 1, 1, looks.tint.alphaF());
        batch.Add(atlas.Still("Art/Icons/Coin"), {pen.x(), pen.y() - 0.85 * coinSize, coinSize, coinSize},
                  looks);
    }
}

}
