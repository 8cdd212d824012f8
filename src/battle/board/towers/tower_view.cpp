/*
 * Holds what the layout shows of one tower and signals only real changes, so that setting the same
 * values in each step costs no new bindings. Place and SetPlace convert between the tower's middle
 * on the board, with y up, and the item's top left corner, with y down.
 */
#include "battle/board/towers/tower_view.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<TowerView> registered;

void TowerView::SetLooks(const TowerLooks& looks) {
    if (std::exchange(looks_, looks) != looks) emit looksChanged();
}

void TowerView::SetPose(const TowerPose& pose) {
    if (std::exchange(pose_, pose) != pose) emit poseChanged();
}

void TowerView::LookAtTarget(Vector2 target) {
    const Vector2 way = target - Place();
    // With x before y the angle starts at up and grows clockwise: a target straight to the right
    // gives 90.
    const double angle = std::atan2(way.x, way.y) * 180 / std::numbers::pi;
    if (std::exchange(cannonAngle_, angle) != angle) emit cannonAngleChanged();
}

Vector2 TowerView::Place() const {
    return {static_cast<float>(x() + width() / 2), static_cast<float>(-y() - height() / 2)};
}

void TowerView::SetPlace(Vector2 place) { setPosition({place.x - width() / 2, -place.y - height() / 2}); }

void TowerView::PlayMerged(const TowerLooks& looks, int duration) {
    if (mergedLooks_.mergeLevel > looks_.mergeLevel) ShowMerged();  // the merge before is still being played
    mergedLooks_ = looks;
    emit merged(duration);
}

}

#include "moc_tower_view.cpp"
