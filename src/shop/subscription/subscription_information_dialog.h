#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

// The terms of the subscription.
class SubscriptionInformationDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, mainText);  // markup, with links

public:
    static QCoro::Task<> Display();
    void Show();

private:
    SuppressedBanner noBanner_;
};

}
