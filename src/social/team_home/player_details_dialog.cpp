#include "social/team_home/player_details_dialog.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<PlayerDetailsDialog> registered;

QCoro::Task<bool> PlayerDetailsDialog::Display(std::shared_ptr<ShownProfile::PlayerProfile> profile) {
    return ShowDialog<PlayerDetailsDialog>("UI/Dialogs/PlayerDetailsDialog",
                                           ShownProfile(std::move(profile)));
}

}

#include "moc_player_details_dialog.cpp"
