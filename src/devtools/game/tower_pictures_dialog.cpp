/*
 * Lists the player's towers with their artwork for a dialog to draw. Show turns each tower
 * template into one row, which holds the tower's name, its base and the names of its cannon
 * prefabs in the order of the content data. It sends no commands and changes nothing about the
 * player.
 */
#include "devtools/game/tower_pictures_dialog.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<TowerPicturesDialog> registered;

QCoro::Task<> TowerPicturesDialog::Display() {
    return ShowDialog<TowerPicturesDialog>("UI/DevTools/TowerPicturesDialog");
}

void TowerPicturesDialog::Show() {
    const Player& player = *GameState::Player;
    for (const schema::EntityTemplate* et : player.GetAllTowers()) {
        const schema::TowerComponent& tower = et->components().tower();
        TowerPictures row{ToQt(player.GetEntityTemplateName(et->entity_template_id())),
                          ToQt(tower.tower_base())};
        for (const std::string& cannon : tower.tower_prefabs()) row.cannons << ToQt(cannon);
        towers_.Append(std::move(row));
    }
}

}

#include "moc_tower_pictures_dialog.cpp"
