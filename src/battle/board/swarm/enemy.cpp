/*
 * Keeps how one enemy looks between the steps of the battle and turns it into sprites. Follow
 * takes position, health, slows and debuffs from an EnemyInfo. Advance runs the clocks of flinch
 * and health bar, and AdvanceWalk that of the legs alone, so the legs can stop while a hit still
 * plays out. Draw changes nothing here and adds the parts from back to front: body, bar,
 * resistance, marks. Positions count y upwards; Draw turns the sign for the screen.
 */
#include "battle/board/swarm/enemy.h"

#include <algorithm>
#include <cmath>

#include "battle/board/swarm/damage_color.h"
#include "battle/board/swarm/sprite_batch.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/enemy.pb.h"
#include "simulation/elements/enemy_info.h"

namespace Zedoza::Game {

constexpr float WalkFrameTime = 0.11f;   // seconds
constexpr float FlinchTime = 0.14f;      // seconds
constexpr float FlinchPeriod = 0.6f;     // seconds: under steady fire it must keep its colours
constexpr double TallestWanderer = 200;  // board units; only bosses are taller

Enemy::Enemy(const EnemyInfo& info, const schema::GeneralConfigComponent& config)
    : art_(info.component->prefab()), position_(info.position) {
    // A type without an entry in the config gives white, which is still a valid colour, so Draw
    // shows its badge all the same.
    if (info.resistance != schema::DamageTypeNone)
        resistance_ = GetColor(config.resistance_colors(), info.resistance);
}

void Enemy::Follow(const EnemyInfo& info) {
    MoveTo(info.position);
    // Damage of 30 on a health of 120 gives 0.75. Damage beyond the health gives less than 0,
    // which the bar clamps when it is read.
    healthBar_.SetHealth(static_cast<float>(1 - (info.damage / info.health).ToDouble()));
    // sinceFlinch_ starts at 1, past the period, so the very first hit makes it flinch.
    if (info.HasFlag(EnemyInfo::Damaged) && sinceFlinch_ >= FlinchPeriod) sinceFlinch_ = 0;

    // Counted anew from 1 each time, so slows that have ended drop out. Shares of 0.5 and 0.8
    // leave 0.4. It sets only the pace of the legs; the position comes from the info.
    speedPercentage_ = 1;
    for (const EnemyDebuff& debuff : info.activeDebuffs)
        if (const auto* slow = std::get_if<SlowDebuff>(&debuff.effect))
            speedPercentage_ *= slow->slowPercentage;
    UpdateDebuffMarks(info);
}

void Enemy::MoveTo(Vector2 position) {
    const Vector2 way = position - position_;
    position_ = position;
    // Without a move it keeps facing where it last went. An exact diagonal counts as up or down.
    if (SquaredLength(way) == 0) return;
    if (std::abs(way.x) > std::abs(way.y)) direction_ = way.x > 0 ? Direction::Right : Direction::Left;
    else direction_ = way.y > 0 ? Direction::Up : Direction::Down;
}

void Enemy::UpdateDebuffMarks(const EnemyInfo& info) {
    // One mark for each type, in the order they came; a second debuff of the same type keeps the
    // first one's art.
    for (const schema::Debuff* applied : info.appliedDebuffs)
        if (std::ranges::find(debuffMarks_, applied->debuff_type(), &DebuffMark::type) == debuffMarks_.end())
            debuffMarks_.push_back({applied->debuff_type(), applied->active_prefab()});
    // Comes after the adding, so a debuff that is already over again leaves no mark.
    std::erase_if(debuffMarks_, [&](const DebuffMark& mark) { return !info.HasDebuffType(mark.type); });
}

void Enemy::Advance(float seconds) {
    healthBar_.Advance(seconds);
    sinceFlinch_ += seconds;
}

bool Enemy::IsShowingHit() const { return sinceFlinch_ < FlinchTime || healthBar_.IsMoving(); }

void Enemy::AdvanceWalk(float seconds) { walkTime_ += seconds * speedPercentage_; }

void Enemy::Draw(SpriteBatch& batch, SpriteAtlas& atlas, const HealthBarLooks& looks) const {
    // Only the way up has pictures of its own. Left takes the same frames as right and down,
    // mirrored below.
    const auto& frames = direction_ == Direction::Up ? atlas.BackFrames(art_) : atlas.Frames(art_);
    if (frames.empty()) return;
    // With three frames, 0.5 seconds of walking give 0.5 / 0.11 = 4 whole steps, and 4 % 3 shows
    // frame 1.
    const Sprite& sprite = frames[static_cast<std::size_t>(walkTime_ / WalkFrameTime) % frames.size()];
    const double width = sprite.size.width(), height = sprite.size.height();

    // Its feet stand on the path; a hit presses it down for a moment.
    const float flinch = std::max(0.0f, 1 - sinceFlinch_ / FlinchTime);
    const QPointF feet(position_.x, -position_.y + 0.3 * height);
    // Halfway through the flinch it is 5% wider and 5% lower. The rectangle is measured up from
    // the feet, so they stay in place.
    const QSizeF shape(width * (1 + 0.1 * flinch), height * (1 - 0.1 * flinch));
    batch.Add(sprite, {{feet.x() - shape.width() / 2, feet.y() - shape.height()}, shape},
              {.whiteness = 0.5f * flinch, .isMirrored = direction_ == Direction::Left});

    constexpr double barHeight = 17, edge = 4, markSize = 42;  // board units
    // Over a boss's head it would lie under the buttons at the top.
    const double barBottom = feet.y() - (height > TallestWanderer ? 0.06 : 1) * height;
    const QRectF bar(feet.x() - 0.32 * width, barBottom - barHeight, 0.64 * width, barHeight);
    const QRectF room = bar.marginsRemoved({edge, edge, edge, edge});
    const auto drawLevel = [&](float level, const QColor& color) {
        Sprite fill = atlas.Still("Art/Board/HealthFill");
        // Cuts the picture as well as the room, so a level of 0.5 shows its left half unsqueezed.
        // The sprite is a copy, as the atlas keeps its own for other enemies.
        fill.area.setWidth(fill.area.width() * level);
        batch.Add(fill, {room.topLeft(), QSizeF(room.width() * level, room.height())}, {.tint = color});
    };
    batch.Add(atlas.Still("Art/Board/HealthBar"), bar);
    // Below the fill, so that only the part just lost shows beside it.
    drawLevel(healthBar_.Trail(), looks.trail);
    drawLevel(healthBar_.Fill(), looks.fill);

    if (resistance_.isValid())
        batch.Add(atlas.Still("Art/Board/Resistance"),
                  {bar.left() - markSize / 2, bar.center().y() - markSize / 2, markSize, markSize},
                  {.tint = resistance_});
    // Centres the row: two marks of 42 start 42 to the left of the bar's middle.
    QPointF next(bar.center().x() - markSize * debuffMarks_.size() / 2, bar.top() - markSize);
    for (const DebuffMark& mark : debuffMarks_) {
        batch.Add(atlas.Still(mark.art), {next, QSizeF(markSize, markSize)});
        next.rx() += markSize;
    }
}

}
