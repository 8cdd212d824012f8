#pragma once

#include <QtQml/qqmlregistration.h>

#include "player/rules/grant_manager.h"
#include "schema/content/grant.pb.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Claims what has come due for a subscriber, and shows it. Answers whether there was anything.
class SubscriberRewardsDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QVariantList, rewards);

public:
    static QCoro::Task<bool> Display();
    static QCoro::Task<bool> DisplayIfRelevant();
    static bool IsRelevant();
    void Show();

private:
    void OnClosing() override;

    GrantList claimed_;
};

// Welcomes a new subscriber, and goes by itself.
class SubscriptionCelebrationSplash : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display();
    void Show() { PlayAndHide(); }

private:
    ScreenTask PlayAndHide();
};

}
