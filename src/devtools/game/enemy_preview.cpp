/*
 * Creates an enemy from its template, advances its walk and draws it into the Qt scene graph. A
 * change of etid or heading replaces the enemy, the frame clock moves it on, and each paint
 * rebuilds the batch from its current pose.
 */
#include "devtools/game/enemy_preview.h"

#include "content/templates/components.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/elements/enemy_info.h"

namespace Zedoza::Game {

static const QmlType<EnemyPreview> registered;

EnemyPreview::EnemyPreview() {
    // Without this flag Qt Quick does not call updatePaintNode, and nothing would be drawn.
    setFlag(ItemHasContents);
    connect(this, &EnemyPreview::changed, this, &EnemyPreview::SpawnEnemy);
}

void EnemyPreview::SpawnEnemy() {
    // Clearing first means that an etid of 0 leaves the preview empty.
    enemy_.reset();
    if (enemyEtid_ == 0) return;
    const Player& player = *GameState::Player;
    EnemyInfo info;
    info.component = &ComponentsOf(player, enemyEtid_).enemy();
    enemy_.emplace(info, player.GeneralConfig());
    // It faces the way that it last went.
    enemy_->MoveTo(Vector2{static_cast<float>(heading_.x()), static_cast<float>(heading_.y())} * 0.01f);
}

void EnemyPreview::Walk(float seconds) {
    if (enemy_) enemy_->AdvanceWalk(seconds);
    // Requests a repaint even without an enemy, so that a removed one disappears from view.
    update();
}

QSGNode* EnemyPreview::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    // Drops the sprites of the last frame, which would otherwise be drawn again.
    batch_.Clear();
    if (enemy_) enemy_->Draw(batch_, atlas_, {healthColor_, healthColor_});
    return batch_.UpdateNode(node, *window(), atlas_);
}

}

#include "moc_enemy_preview.cpp"
