/*
 * Keeps whether the placement invites a tower, and tells the layout only when that really changes.
 */
#include "battle/board/towers/tower_placement.h"

#include <utility>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<TowerPlacement> registered;

void TowerPlacement::SetInviting(bool isInviting) {
    if (std::exchange(isInviting_, isInviting) != isInviting) emit isInvitingChanged();
}

}

#include "moc_tower_placement.cpp"
