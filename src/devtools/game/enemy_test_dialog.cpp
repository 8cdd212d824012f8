/*
 * Lets a developer page through the enemies of the content. Show fetches the templates by tag, and
 * each step picks an index and copies that enemy's details into the properties QML displays.
 */
#include "devtools/game/enemy_test_dialog.h"

#include "common/texts/text.h"
#include "devtools/stepped_index.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<EnemyTestDialog> registered;

QCoro::Task<> EnemyTestDialog::Display() { return ShowDialog<EnemyTestDialog>("UI/Dialogs/EnemyTestDialog"); }

void EnemyTestDialog::Show() {
    enemyEts_ = GameState::Player->GetEntityTemplatesByTag(schema::Enemy);
    // A step of 0 shows the current enemy without moving on.
    StepEnemy(0);
}

void EnemyTestDialog::StepEnemy(int step) {
    enemyIndex_ = SteppedIndex(enemyIndex_, step, enemyEts_.size());
    // With no enemies there is nothing to index, and the properties stay as they were.
    if (!enemyEts_.empty()) InitEnemy(*enemyEts_[enemyIndex_]);
}

void EnemyTestDialog::InitEnemy(const schema::EntityTemplate& enemy) {
    enemyEtid_ = enemy.entity_template_id();
    enemyNameText_ =
        ToQt(Text(GameState::Player->GetEntityTemplateName(enemyEtid_), " - etid: ", enemyEtid_));
    waveIcon_ = ToQt(enemy.components().enemy().wave_progress_icon());
    // Sent once, after the three properties are set, so that QML sees them change together.
    emit changed();
}

}

#include "moc_enemy_test_dialog.cpp"
