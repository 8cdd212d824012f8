/*
 * Turns each step of the battle into pictures and draws them in one batch. UpdateState copies what
 * the simulation says into enemies_, shots_ and effects_; Advance runs between the steps and moves
 * only time, for walks, hits, texts and effects. Both ask for a repaint with update(), after which
 * updatePaintNode fills batch_ anew from these lists. Prepare hands the atlas its art before the
 * battle needs it.
 */
#include "battle/board/swarm/swarm.h"

#include <QQuickWindow>
#include <algorithm>
#include <set>
#include <tuple>

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

static const QmlType<Swarm> registered;

constexpr float EffectFrameTime = 0.07f;  // seconds
constexpr char Puff[] = "Art/Enemies/Puff";

// The text looks come from QML properties, which have their values only once the component is
// complete.
void Swarm::componentComplete() {
    QQuickItem::componentComplete();
    atlas_.SetTextLooks(textFamily_, textEdgeColor_);
}

void Swarm::Prepare(const GameLoopState& state) {
    const Player& player = state.ActivePlayer();
    std::vector<std::string> arts{Puff};
    // Shared by all the waves, so that a kind is looked up once and a circle of callers ends: if 7
    // calls 8 and 8 calls 7, the second 7 is not inserted and the loop stops.
    std::set<std::int32_t> kinds;
    for (const schema::WaveConfig& wave : state.ActivePlayerInfo().stage->waves())
        for (const auto& enemy : wave.enemies())
            // With those that it calls, and those that they call.
            for (std::int32_t etid = enemy.etid(); etid != 0 && kinds.insert(etid).second;) {
                const schema::EntityTemplate* et = player.GetEntityTemplateById(etid);
                if (!et) break;
                arts.push_back(et->components().enemy().prefab());
                etid = et->components().enemy().spell_etid();
            }
    for (const schema::EntityTemplate* et : player.GetEntityTemplatesByTag(schema::Projectile)) {
        const schema::ProjectileComponent& projectile = et->components().projectile();
        for (const std::string& art : {projectile.projectile_prefab(), projectile.impact_prefab()})
            if (!art.empty()) arts.push_back(art);
    }
    atlas_.Prepare(std::move(arts));
}

void Swarm::SetResolution(double pixelsPerBoardUnit) {
    // The same resolution costs neither new atlas work nor a repaint.
    if (pixelsPerBoardUnit == atlas_.Resolution()) return;
    atlas_.SetResolution(pixelsPerBoardUnit);
    update();
}

void Swarm::UpdateState(const GameLoopState& state) {
    // Taken before the update: when the last enemy or shot has just gone, one more repaint must
    // wipe it off the screen.
    const bool wasEmpty = enemies_.empty() && shots_.empty();
    UpdateEnemies(state);
    // Must come after UpdateEnemies, which may have erased enemies that effects still refer to.
    FollowEnemies();
    UpdateProjectiles(state);
    if (!wasEmpty || !enemies_.empty() || !shots_.empty()) update();
}

bool Swarm::IsMoving() const {
    // During a pause enemies stand still, but one that was just hit keeps the animation going
    // until its hit has been shown.
    const auto moves = [this](const auto& enemy) { return !isPaused_ || enemy.second.IsShowingHit(); };
    return Texts.Count() > 0 || !effects_.empty() || std::ranges::any_of(enemies_, moves);
}

void Swarm::UpdateEnemies(const GameLoopState& state) {
    for (const auto& info : state.activeEnemyInfos) {
        // An enemy is built only when its id is new; a known one keeps its state and just follows.
        Enemy& enemy = enemies_.try_emplace(info->id, *info, *state.generalConfig).first->second;
        enemy.Follow(*info);
        Texts.Spawn(*info, *state.generalConfig);
        for (const schema::Debuff* applied : info->appliedDebuffs)
            if (!applied->applied_prefab().empty())
                effects_.push_back({applied->applied_prefab(), info->position, info->id});
        // The puff has no enemy id, so it stays where the enemy died and plays on after the enemy
        // is erased.
        if (info->HasFlag(EnemyInfo::Dead)) effects_.push_back({Puff, info->position, {}});
        // Comes last because the reference to the enemy is dead after this.
        if (info->HasFlag(EnemyInfo::Remove)) enemies_.erase(info->id);
    }
    // Enemies back in the spawn queue are moved only if they are already shown; waiting ones get
    // no picture here.
    for (const auto& info : state.spawnQueueEnemyInfos)
        if (const auto enemy = enemies_.find(info->id); enemy != enemies_.end())
            enemy->second.MoveTo(info->position);
}

void Swarm::FollowEnemies() {
    // Drops the effects whose enemy is gone. Without this, at() below would throw.
    std::erase_if(effects_, [&](const Effect& effect) {
        return effect.enemyId && !enemies_.contains(*effect.enemyId);
    });
    for (Effect& effect : effects_)
        if (effect.enemyId) effect.position = enemies_.at(*effect.enemyId).Position();
}

void Swarm::UpdateProjectiles(const GameLoopState& state) {
    // Shots carry nothing over from step to step. Each one borrows its art's name from the
    // projectile's component, which must outlive it.
    shots_.clear();
    for (const auto& info : state.activeProjectileInfos) {
        if (!info->HasFlag(ProjectileInfo::Initialized)) continue;
        const schema::ProjectileComponent& projectile = *info->projectile;
        if (!info->HasFlag(ProjectileInfo::Remove) && !projectile.projectile_prefab().empty())
            shots_.push_back({&projectile.projectile_prefab(), info->position});
        // Checked apart from the shot, since a projectile can be removed and hit in the same step:
        // its picture goes and its impact starts.
        if (info->HasFlag(ProjectileInfo::Impact) && !projectile.impact_prefab().empty())
            effects_.push_back({projectile.impact_prefab(), info->position, {}});
    }
}

void Swarm::Advance(float seconds) {
    if (!IsMoving()) return;
    for (auto& [id, enemy] : enemies_) {
        enemy.Advance(seconds);
        if (!isPaused_) enemy.AdvanceWalk(seconds);
    }
    Texts.Advance(seconds);
    for (Effect& effect : effects_) effect.time += seconds;
    // Five frames last 5 * 0.07 = 0.35 seconds. Art without frames lasts 0 seconds and goes at the
    // first advance.
    std::erase_if(effects_, [&](const Effect& effect) {
        return effect.time >= EffectFrameTime * static_cast<float>(atlas_.Frames(effect.art).size());
    });
    update();
}

void Swarm::Clear() {
    enemies_.clear();
    shots_.clear();
    effects_.clear();
    Texts.Clear();
    update();
}

QSGNode* Swarm::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    batch_.Clear();
    Draw();
    return batch_.UpdateNode(node, *window(), atlas_);
}

void Swarm::Draw() {
    // Who walks further down stands in front.
    std::vector<std::tuple<float, std::int32_t, const Enemy*>> enemies;
    // Minus y sorts the highest first: y = 300 gives -300 and is drawn before y = -100, which
    // gives 100 and so covers it. At equal height the id decides, so that neighbours don't swap
    // places between frames.
    for (const auto& [id, enemy] : enemies_) enemies.emplace_back(-enemy.Position().y, id, &enemy);
    std::ranges::sort(enemies);
    for (const auto& [depth, id, enemy] : enemies)
        enemy->Draw(batch_, atlas_, {healthColor_, lostHealthColor_});

    for (const Shot& shot : shots_) DrawCentered(atlas_.Still(*shot.art), shot.position);
    for (const Effect& effect : effects_) {
        const auto& frames = atlas_.Frames(effect.art);
        const auto frame = static_cast<std::size_t>(effect.time / EffectFrameTime);
        // An effect can be drawn before Advance has dropped it, for instance when its art has no
        // frames.
        if (frame < frames.size()) DrawCentered(frames[frame], effect.position);
    }
    Texts.Draw(batch_, atlas_);
}

void Swarm::DrawCentered(const Sprite& sprite, Vector2 position) {
    const QSizeF size = sprite.size;
    // The board's y goes up and the item's goes down. A sprite of 40 by 20 at (100, 50) gets its
    // top left corner at (80, -60).
    batch_.Add(sprite, {{position.x - size.width() / 2, -position.y - size.height() / 2}, size});
}

}

#include "moc_swarm.cpp"
