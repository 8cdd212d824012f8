#pragma once

#include <QPointer>
#include <QQuickItem>
#include <functional>
#include <string>
#include <vector>

#include "common/subscription.h"

// What a flow does to the screen is undone on every way out of it: keep one of these as a local of the task,
// or as a member of the dialog. Each may outlive what it touches.
namespace Zedoza::Game {

class BaseDialog;

// Shows the loading screen until the last of its kind is gone. What nobody needs to wait for gets a way out,
// which the player may take once every one of its kind has one.
class [[nodiscard]] ShownLoadingScreen {
    Q_DISABLE_COPY_MOVE(ShownLoadingScreen)

public:
    explicit ShownLoadingScreen(std::string title = {}, std::string body = {},
                                std::function<void()> wayOut = {});
    // For what a dialog fetches only to show it: goes with the dialog, which the player may close meanwhile.
    explicit ShownLoadingScreen(BaseDialog& dialog, std::string title = {}, std::string body = {});
    ~ShownLoadingScreen() { End(); }

private:
    void End();
    static void OfferWayOut();

    static inline std::vector<ShownLoadingScreen*> shown;

    std::function<void()> wayOut_;
    QMetaObject::Connection closing_;
};

// Hides a dialog without closing it. Still no touch reaches what lies beneath.
class [[nodiscard]] HiddenDialog {
    Q_DISABLE_COPY_MOVE(HiddenDialog)

public:
    explicit HiddenDialog(QQuickItem& dialog);
    ~HiddenDialog();

private:
    QPointer<QQuickItem> dialog_;  // null when it was hidden before
    QPointer<QQuickItem> cover_;
};

// Keeps the advertising banner away until the last of its kind is gone.
class [[nodiscard]] SuppressedBanner {
    Q_DISABLE_COPY_MOVE(SuppressedBanner)

public:
    enum class Room { Closes, StaysFree };

    // For the banner.
    static bool IsActive() { return closing + keeping > 0; }
    static bool KeepsRoom() { return keeping > 0 && closing == 0; }
    static inline Subscribers<> OnChanged;

    explicit SuppressedBanner(Room room = Room::Closes) : count_(room == Room::Closes ? closing : keeping) {
        ++count_;
        OnChanged.Raise();
    }
    ~SuppressedBanner() {
        --count_;
        OnChanged.Raise();
    }

private:
    static inline int closing = 0, keeping = 0;

    int& count_;  // the one it is counted in
};

}
