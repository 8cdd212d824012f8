#pragma once

#include <QPointer>
#include <QQuickItem>
#include <string>

#include "common/subscription.h"

// What a flow does to the screen is undone on every way out of it: keep one of these as a local of the task,
// or as a member of the dialog. Each may outlive what it touches.
namespace Zedoza::Game {

// Shows the loading screen until the last of its kind is gone.
class [[nodiscard]] ShownLoadingScreen {
    Q_DISABLE_COPY_MOVE(ShownLoadingScreen)

public:
    explicit ShownLoadingScreen(std::string title = {}, std::string body = {});
    ~ShownLoadingScreen();

private:
    static inline int count = 0;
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
    // For the banner.
    static bool IsActive() { return count > 0; }
    static inline Subscribers<> OnChanged;

    SuppressedBanner() {
        if (count++ == 0) OnChanged.Raise();
    }
    ~SuppressedBanner() {
        if (--count == 0) OnChanged.Raise();
    }

private:
    static inline int count = 0;
};

}
