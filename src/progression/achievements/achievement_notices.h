#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

// The small dialogs that tell of achievements.
namespace Zedoza::Game {

// Explains them. Whoever has seen it needs no announcement.
class AchievementsTutorialDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static bool ShouldDisplay();
    static QCoro::Task<> Display();

    void Show();
};

class AchievementsNewFeatureDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static bool ShouldDisplay();
    static QCoro::Task<> Display();

    void Show();
};

// A banner for each tier that the player has reached and wasn't told of. It closes by itself.
class AchievementsNotificationDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int notifAnimDuration MEMBER notifAnimDuration_ NOTIFY changed)  // ms, in and out
    Q_PROPERTY(int notifStayDuration MEMBER notifStayDuration_)                 // ms
    SHOWN(QString, notifIcon);                                                  // an asset, or none
    SHOWN(QString, notifName);
    SHOWN(bool, isIn);

public:
    static bool ShouldDisplay();
    static QCoro::Task<> Display();

    void Show() { Play(); }

private:
    ScreenTask Play();
    ScreenTask ShowBanner(std::int32_t etid);

    int notifAnimDuration_ = 0;
    int notifStayDuration_ = 0;
};

}
