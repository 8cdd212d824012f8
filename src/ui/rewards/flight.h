#pragma once

#include <QQuickItem>

#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

// Something that flies across the screen once. Its layout moves it when `started` comes, and says when it has
// arrived and when it is over.
class Flight : public QQuickItem {
    Q_OBJECT

public:
    ~Flight() override { arrival_.SetResult(false); }

    Q_INVOKABLE void Arrive() { arrival_.SetResult(true); }
    Q_INVOKABLE void End();

signals:
    void started();

protected:
    // Answers true on arrival, false if it was taken off the screen before.
    QCoro::Task<bool> Start();

    // A copy of the layout, stretched over its parent. Throws when there is none.
    template <class Kind>
    static Kind& Create(std::string_view layout, QQuickItem& parent) {
        return dynamic_cast<Kind&>(CreateFlight(layout, parent));
    }

private:
    static Flight& CreateFlight(std::string_view layout, QQuickItem& parent);

    CompletionSource<bool> arrival_;
};

}
