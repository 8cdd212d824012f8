/*
 * Gives screens a busy flag, held by an Action, and a way to stay up to date. KeepFresh runs one
 * callback at once, after the player's commands and at an optional period, each time through
 * RunRefresher, which then emits changed(). The subscription and the coroutines share the
 * Refresher, so it lives as long as one of them holds it.
 */
#include "ui/items/screen_item.h"

#include "player/model_events.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ScreenItem");

ScreenItem::Action::Action(ScreenItem* screen) : screen_(screen) {
    // Null when BeginAction found the screen busy. Such an Action leaves the flag alone here and
    // in the destructor, so the first one keeps its hold.
    if (!screen_) return;
    screen_->isBusy_ = true;
    emit screen_->isBusyChanged();
}

ScreenItem::Action::~Action() {
    if (!screen_) return;
    screen_->isBusy_ = false;
    emit screen_->isBusyChanged();
}

struct ScreenItem::Refresher {
    std::function<void()> refresh;
    bool isDue = false;  // a battle sends many commands a frame
};

void ScreenItem::KeepFresh(std::function<void()> refresh, std::chrono::milliseconds period) {
    // A changed() declared again has a later index than this type's and hides it; the layout would
    // listen to that one while RunRefresher emits this one.
    if (metaObject()->indexOfSignal("changed()") != staticMetaObject.indexOfSignal("changed()"))
        log.Error(metaObject()->className(),
                  " declares changed() again, so its layout would miss each refresh");
    const auto refresher = std::make_shared<Refresher>(std::move(refresh));
    if (const auto player = GameState::Player)
        Keep(CommandProcessedModelEvent::Subscribe(*player, [this, refresher](const auto&) {
            // Ten commands in a frame cause one refresh: the first sets isDue and the other nine
            // find it set.
            if (!std::exchange(refresher->isDue, true)) RefreshNextFrame(refresher);
        }));
    if (period.count() > 0) RefreshEvery(period, refresher);
    RunRefresher(*refresher);
}

ScreenTask ScreenItem::RefreshNextFrame(std::shared_ptr<Refresher> refresher) {
    co_await NextFrame();
    RunRefresher(*refresher);
}

ScreenTask ScreenItem::RefreshEvery(std::chrono::milliseconds period, std::shared_ptr<Refresher> refresher) {
    while (true) {
        co_await Delay(period);
        RunRefresher(*refresher);
    }
}

void ScreenItem::RunRefresher(Refresher& refresher) {
    // Cleared before the callback, so that a command processed during the refresh still schedules
    // another.
    refresher.isDue = false;
    refresher.refresh();
    emit changed();
}

}

#include "moc_screen_item.cpp"
