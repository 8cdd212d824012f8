#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>

#include "services/social/events/event_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/screen_guards.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// Claims the prize of an ended event, and pays it as it closes. It stays out of sight until the service has
// granted one; without a prize it closes again unseen.
class EventRewardsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, isLoaded);
    SHOWN(QString, body);
    SHOWN(QString, buttonText);
    SHOWN(bool, hasReward);
    SHOWN(Reward, reward);

public:
    static QCoro::Task<> Display(std::int64_t eventId);

    void Show(std::int64_t eventId);

protected:
    void OnClosing() override;

private:
    static QCoro::Task<> Claim(QPointer<EventRewardsDialog> dialog, std::int64_t eventId);
    void Present(Services::Social::EventCompletionResult claim);

    std::optional<HiddenDialog> hidden_;
    std::optional<Services::Social::EventCompletionResult> claim_;
};

}
