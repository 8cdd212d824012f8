/*
 * Works out which items are visible in a named state and applies that, at once or with a fade.
 * ShownIn flattens the groups into one verdict for each item, and SetState and SetStateFade both
 * act on that map. They share fadedOut_, the items that a fade has left transparent and disabled
 * though still visible, so that either can bring them back later.
 */
#include "ui/widgets/state_switch.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/tasks/tasks.h"
#include "ui/items/animation.h"

namespace Zedoza::Game {

static const QmlType<StateSwitchObjects> objectsRegistered;
static const QmlType<StateSwitch> switchRegistered;

void StateSwitch::componentComplete() {
    // Connected only now, when the groups are in place. The emit below then applies the first
    // state; an empty one leaves the items as they are.
    connect(this, &StateSwitch::stateChanged, [this] { SetState(state_); });
    if (!experimentName_.isEmpty())
        state_ = QString::number(GameState::Player->GetExperimentVariant(experimentName_.toStdString(), 0));
    if (!state_.isEmpty()) emit stateChanged();
}

bool StateSwitch::HasState(const QString& state) const {
    return std::ranges::find(groups_, state, &StateSwitchObjects::Name) != groups_.end();
}

QHash<QQuickItem*, bool> StateSwitch::ShownIn(const QString& state) const {
    QHash<QQuickItem*, bool> isShown;
    for (const StateSwitchObjects* group : groups_)
        for (QQuickItem* item : group->Objects) isShown[item] = !setOnlyActive_ && group->Name == state;
    if (setOnlyActive_ && HasState(state))
        for (QQuickItem* item : (*std::ranges::find(groups_, state, &StateSwitchObjects::Name))->Objects)
            isShown[item] = true;
    // The callers dereference every key, so a null entry in an objects list has to go.
    isShown.remove(nullptr);
    return isShown;
}

void StateSwitch::SetState(const QString& state) {
    for (const auto [item, isShown] : ShownIn(state).asKeyValueRange()) {
        item->setVisible(isShown);
        // Only items that a fade took out are restored; the others keep the opacity and enabled
        // state their layout gave them.
        if (!isShown || !fadedOut_.remove(item)) continue;
        item->setOpacity(1);
        item->setEnabled(true);
    }
}

QCoro::Task<> StateSwitch::SetStateFade(QString state, std::chrono::milliseconds duration) {
    for (const auto [item, isShown] : ShownIn(state).asKeyValueRange()) {
        if (!item->isVisible()) item->setOpacity(0);
        item->setVisible(true);
        item->setEnabled(isShown);
        if (isShown) fadedOut_.remove(item);
        else fadedOut_.insert(item);
        TaskExtensions::WrapErrors(
            Animate(item, "opacity", isShown ? 1.0 : 0.0, duration, QEasingCurve::OutCubic));
    }
    if (duration.count() > 0) co_await Delay(duration);
}

}

#include "moc_state_switch.cpp"
