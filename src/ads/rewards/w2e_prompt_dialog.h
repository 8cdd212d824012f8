#pragma once

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// Offers a reward for a video. Answers whether the player wants to watch; the caller does the rest.
class W2EPromptDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(Reward, reward);

public:
    static QCoro::Task<bool> Display(const schema::Grant& grant);

    void Show(const Reward& reward);
    Q_INVOKABLE void OnWatchClicked() { CloseWith(true); }
};

}
