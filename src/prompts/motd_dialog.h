#pragma once

#include <QtQml/qqmlregistration.h>

#include "services/discovery/motd.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// A message's page. What is empty isn't shown.
struct MOTDPage {
    Q_GADGET

public:
    FIELD(QString, header);
    FIELD(QString, postedOn);
    FIELD(QString, body);
    FIELD(QString, imageUrl);
    FIELD(Reward, reward);
    FIELD(QString, rewardLabel);
    FIELD(bool, isRewarded);
    FIELD(QString, actionLabel);
};

// The messages of the day, a page each. All count as seen once it opens. Answers true as it closes.
class MOTDDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* pages MEMBER pages_ CONSTANT)

public:
    // For a new message, and once a start for a reward that was left lying.
    static bool ShouldDisplay();
    static QCoro::Task<bool> Display();

    void Show();
    Q_INVOKABLE void ActiveIndexChanged(int index);
    Q_INVOKABLE void OnActionButtonClicked(int index);

private:
    void Render();

    std::vector<MOTD> motds_;
    ListModel<MOTDPage> pages_;
    int viewedIndex_ = -1;
};

}
