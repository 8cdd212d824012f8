#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

// Items that show what they hold only while something is true of the player.
namespace Zedoza::Game {

// Shown until the player's flag is set: NewBadgeWidget { flag: "seen_shop"; Badge {} }
class NewBadgeWidget : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString flag MEMBER flag_ NOTIFY flagChanged)

public:
    // Waits for signs on new things, like the next.
    Q_INVOKABLE void SetSeen() { SetFlag(1); }
    Q_INVOKABLE void ClearFlag() { SetFlag(0); }

signals:
    void flagChanged();

private:
    void componentComplete() override;
    void Setup();
    void SetFlag(std::int32_t value);

    QString flag_;
};

// Shown once prestige is unlocked.
class PrestigeUI : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT

    void componentComplete() override;
};

}
