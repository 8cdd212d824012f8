/*
 * Shows what happens to enemies as numbers that rise and fade. Spawn reads the flags of one step;
 * SpawnSum adds damage or healing to a text of the same enemy and kind that is still rising, or
 * starts one, and FindRoom chooses where it starts and ends. Advance moves each text along that
 * way, then fades and removes it. Draw sets the texts from the atlas's glyphs. Places count y
 * upwards until Draw turns them.
 */
#include "battle/board/swarm/floating_texts.h"

#include <QRandomGenerator>
#include <QString>
#include <algorithm>
#include <cmath>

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
constexpr float FloatingTextXStartOffset = 30;  // to either side by turns
constexpr float FloatingTextXMovement = 20;
constexpr float FloatingTextYMovementMin = 50;
constexpr float FloatingTextYMovementMax = 100;
constexpr float CoinTextYMovement = 25;
constexpr double FloatingTextReach = 605;  // to either side; beyond, a phone ends and a tablet shows trees

constexpr int Healing = -1;  // beside the types of damage

static float RandomBetween(float low, float high) {
    return low + (high - low) * static_cast<float>(QRandomGenerator::global()->generateDouble());
}

// Where the middle of a text shows that would run over the edge.
static double KeepWithinReach(double x, double width) {
    // A text 210 wide has room up to 500, so one at 550 shows at 500.
    const double room = FloatingTextReach - width / 2;
    return std::clamp(x, -room, room);
}

// Under the buttons over the field, some of which have a clock hanging from them at its sides.
static float FindCeiling(float x) { return std::abs(x) < 300 ? 810 : 770; }

// One step can bring several texts: one for each type of damage, one for healing and one for
// coins.
void FloatingTexts::Spawn(const EnemyInfo& enemy, const schema::GeneralConfigComponent& config) {
    if (enemy.HasFlag(EnemyInfo::Damaged))
        for (const AppliedDamage& applied : enemy.appliedDamage)
            SpawnSum(enemy, applied.damageType, applied.damage,
                     GetColor(config.damage_text_colors(), applied.damageType));
    if (enemy.HasFlag(EnemyInfo::Healed) && enemy.appliedHealing > 0)
        SpawnSum(enemy, Healing, enemy.appliedHealing, GetColor(config.heal_text_color()));
    // Coins go round SpawnSum: rewards are not added up, no room is sought for them, and they rise
    // straight from the enemy.
    if (enemy.HasFlag(EnemyInfo::Dead) && enemy.coinReward > 0)
        texts_.push_back({.text = "+" + IdleNumberFormat::Format(enemy.coinReward),
                          .color = GetColor(config.coin_text_color()),
                          .fromPos = enemy.position,
                          .toPos = enemy.position + Vector2{0, CoinTextYMovement},
                          .showsCoin = true,
                          .timeLeft = damageTextLifeTime_});
}

void FloatingTexts::SpawnSum(const EnemyInfo& enemy, int kind, const BigDouble& amount, QColor color) {
    constexpr double SmallHit = 0.05;  // of the enemy's health
    constexpr float SmallScale = 0.7f;
    // A fading text is left alone, so the next hit starts a new one.
    const auto rising = std::ranges::find_if(texts_, [&](const FloatingText& text) {
        return text.sum.enemyId == enemy.id && text.sum.kind == kind && !text.fadingOut;
    });
    const bool isFirst = rising == texts_.end();
    // Adds the exact amounts, not the formatted words, so rounding doesn't pile up.
    const BigDouble sum = isFirst ? amount : rising->sum.amount + amount;
    std::string words = IdleNumberFormat::Format(sum);
    if (words == "0") return;  // a graze; it would look like a failure
    if (kind == Healing) words.insert(0, "+");
    // The iterator is used only if nothing was appended, since emplace_back may move all texts and
    // leave it dangling. A text that is added to keeps its timeLeft, so steady fire can't hold it
    // up for ever.
    FloatingText& text =
        isFirst ? texts_.emplace_back(FloatingText{.color = color, .timeLeft = damageTextLifeTime_})
                : *rising;
    // A longer text may run into its neighbours. Growing from 3 characters to 5 keeps the way, to
    // 6 looks for a new one.
    const bool needsRoom = isFirst || words.size() > text.text.size() + 2;
    // Must be set before FindRoom, which measures the text by its length.
    text.text = std::move(words);
    text.sum = {enemy.id, kind, sum};
    // Judged by the whole sum, so small hits grow to full size together: against a health of 100,
    // a sum of 4 is small and 5 is not.
    text.scale = kind != Healing && sum < enemy.health * SmallHit ? SmallScale : 1;
    if (needsRoom) FindRoom(text, enemy.position);
    // A new text was built before its start was known. One that was already rising gets its place
    // from the next Advance.
    if (isFirst) text.position = text.fromPos;
}

// Beside those that have only just come, rising so far that none of them catches up, and ending on none.
void FloatingTexts::FindRoom(FloatingText& text, Vector2 origin) {
    constexpr float LetterWidth = 32, Height = 40;
    // Widths are estimated at full size: texts of 4 and 6 characters need 32 * 10 / 2 = 160
    // between their middles. The text itself and fading ones don't count.
    const auto overlaps = [&](const FloatingText& other, Vector2 theirs, Vector2 ours) {
        const float room = LetterWidth * static_cast<float>(text.text.size() + other.text.size()) / 2;
        return &other != &text && !other.fadingOut && std::abs(theirs.x - ours.x) < room &&
               std::abs(theirs.y - ours.y) < Height;
    };
    // In the second half of its time a text has left its start far enough behind to free it.
    const auto isInTheWay = [&](const FloatingText& other, Vector2 place) {
        return other.timeLeft > damageTextLifeTime_ / 2 && overlaps(other, other.fromPos, place);
    };
    const auto endsThere = [&](const FloatingText& other, Vector2 place) {
        return overlaps(other, other.toPos, place);
    };
    const auto findFreeRow = [&](Vector2 wanted, const auto& isTakenBy) {
        const float ceiling = FindCeiling(wanted.x);
        const double width = LetterWidth * static_cast<float>(text.text.size());
        wanted = {static_cast<float>(KeepWithinReach(wanted.x, width)), std::min(wanted.y, ceiling)};
        // Tries the wanted row, then those above, then those below; rows over the ceiling are
        // passed over. If none is free, the text overlaps at the wanted place.
        for (const int row : {0, 1, 2, 3, 4, -1, -2, -3}) {
            const Vector2 place = wanted + Vector2{0, Height * static_cast<float>(row)};
            if (place.y <= ceiling &&
                std::ranges::none_of(texts_, [&](const auto& other) { return isTakenBy(other, place); }))
                return place;
        }
        return wanted;
    };

    // Turned before use, so the first text starts to the right of the enemy and the next to the
    // left.
    isNextOnTheLeft_ = !isNextOnTheLeft_;
    const Vector2 start =
        origin + Vector2{isNextOnTheLeft_ ? FloatingTextXStartOffset : -FloatingTextXStartOffset,
                         FloatingTextYStartOffset};
    text.fromPos = findFreeRow(start, isInTheWay);
    // Pushed up a row, it rises the full 100, while those below rise between 50 and 100 before
    // their end row is chosen.
    const bool isAboveOthers = text.fromPos.y > start.y;
    const Vector2 rise{RandomBetween(-FloatingTextXMovement, FloatingTextXMovement),
                       RandomBetween(isAboveOthers ? FloatingTextYMovementMax : FloatingTextYMovementMin,
                                     FloatingTextYMovementMax)};
    text.toPos = findFreeRow(text.fromPos + rise, endsThere);
}

void FloatingTexts::Advance(float seconds) {
    // timeLeft serves twice: first for the rise, then for the fade. The step that ends the rise
    // sets it anew, and only a later one can remove the text.
    std::erase_if(texts_, [&](FloatingText& text) {
        text.timeLeft -= seconds;
        if (text.timeLeft <= 0) {
            if (text.fadingOut) return true;
            text.fadingOut = true;
            text.timeLeft = DamageTextFadeTime;
        } else if (text.fadingOut) {
            text.alpha = text.timeLeft / DamageTextFadeTime;
        } else {
            // With a life of 1 second and 0.25 left, the eased share is that of 0.75. While
            // fading, the text stays where the rise left it.
            text.position =
                text.fromPos + (text.toPos - text.fromPos) * EaseOut(1 - text.timeLeft / damageTextLifeTime_);
        }
        return false;
    });
}

void FloatingTexts::Draw(SpriteBatch& batch, SpriteAtlas& atlas) const {
    constexpr double coinSize = 44;  // board units
    const auto draw = [&](const FloatingText& text) {
        const auto characters = ToQt(text.text).toUcs4();
        double width = text.showsCoin ? coinSize : 0;
        // The width must be known before the first glyph, as the text is centred and kept within
        // reach as a whole.
        for (const char32_t character : characters) width += text.scale * atlas.Character(character).advance;

        SpriteBatch::Looks looks{.tint = text.color};
        looks.tint.setAlphaF(looks.tint.alphaF() * text.alpha);
        // Only the drawing is shifted; the stored position stays, so the rise isn't disturbed.
        QPointF pen(KeepWithinReach(text.position.x, width) - width / 2, -text.position.y);
        for (const char32_t character : characters) {
            // The reference holds even if later characters join the atlas, because a map doesn't
            // move its entries.
            const Glyph& glyph = atlas.Character(character);
            batch.Add(glyph.sprite, {pen + text.scale * glyph.offset, text.scale * glyph.sprite.size}, looks);
            pen.rx() += text.scale * glyph.advance;
        }
        if (!text.showsCoin) return;
        // The coin keeps its own colours and takes only the fading from the text.
        looks.tint = QColor::fromRgbF(1, 1, 1, looks.tint.alphaF());
        batch.Add(atlas.Still("Art/Icons/Coin"), {pen.x(), pen.y() - 0.85 * coinSize, coinSize, coinSize},
                  looks);
    };
    for (const bool isSmall : {true, false})  // the great hits above the others
        for (const FloatingText& text : texts_)
            if ((text.scale < 1) == isSmall) draw(text);
}

}
