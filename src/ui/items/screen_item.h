#pragma once

#include <QPointer>
#include <QQuickItem>
#include <chrono>
#include <functional>
#include <vector>

#include "common/subscription.h"
#include "runtime/tasks/screen_task.h"

// A value that the layout shows, as property `name` and member `name_`. Say `emit changed()` after setting
// it.
#define SHOWN(Type, name)                               \
    Q_PROPERTY(Type name MEMBER name##_ NOTIFY changed) \
    Type name##_ {}

namespace Zedoza::Game {

// What dialogs, scenes and widgets with a mind of their own have in common.
class ScreenItem : public QQuickItem {
    Q_OBJECT
    Q_PROPERTY(bool isBusy READ IsBusy NOTIFY isBusyChanged)

public:
    // The screen is busy while this lives. It may outlive the screen.
    class [[nodiscard]] Action {
    public:
        explicit Action(ScreenItem* screen);
        ~Action();
        Action(const Action&) = delete;
        Action& operator=(const Action&) = delete;

        explicit operator bool() const { return screen_; }

    private:
        QPointer<ScreenItem> screen_;
    };

    bool IsBusy() const { return isBusy_; }

signals:
    void changed();  // any of the properties; a derived type declares no signal of this name
    void isBusyChanged();

protected:
    // One action at a time, so that a double tap doesn't pay twice:
    //     const Action action = BeginAction();
    //     if (!action) co_return;
    Action BeginAction() { return Action(isBusy_ ? nullptr : this); }

    // Refreshes now, in the frame after any command of the player and, if given, once a period; `changed`
    // follows each time. Properties that are read through functions need no more than that.
    void KeepFresh(std::function<void()> refresh, std::chrono::milliseconds period = {});
    void KeepFresh(std::chrono::milliseconds period = {}) {
        KeepFresh([] {}, period);
    }

    // Stays subscribed for as long as the screen lives.
    void Keep(Subscription subscription) { subscriptions_.push_back(std::move(subscription)); }

private:
    struct Refresher;

    ScreenTask RefreshNextFrame(std::shared_ptr<Refresher> refresher);
    ScreenTask RefreshEvery(std::chrono::milliseconds period, std::shared_ptr<Refresher> refresher);
    void RunRefresher(Refresher& refresher);

    std::vector<Subscription> subscriptions_;
    bool isBusy_ = false;
};

}
