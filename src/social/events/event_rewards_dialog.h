#pragma once

#include <QtQml/qqmlregistration.h>

#include "services/social/events/event_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// The prize of an ended event, which is paid as soon as the service has granted it. Only then is there
// something to show; in layer 0 also not before every other dialog is closed.
class EventRewardsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, body);
    SHOWN(QString, buttonText);
    SHOWN(bool, hasReward);
    SHOWN(Reward, reward);

public:
    static QCoro::Task<> Display(std::int64_t eventId);  // claims it
    static QCoro::Task<> Display(Services::Social::EventCompletionResult claim, int dialogLayer = 0);

    void Show(const Services::Social::EventCompletionResult& claim);

protected:
    void OnClosing() override;
};

}
