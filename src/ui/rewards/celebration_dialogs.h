#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// Celebrates one reward that the player already has. Answers true when it closes.
class SingleRewardCelebrationDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(Reward, rewardItem);
    SHOWN(QString, messageText);

public:
    static QCoro::Task<bool> Display(const schema::Grant& grant, std::string messageText,
                                     bool isSystemDialog = false);
    static QCoro::Task<bool> Display(std::int32_t resourceEtid, std::int32_t resourceAmt,
                                     std::string messageText, bool isSystemDialog = false);

    void Show(const schema::Grant& grant, const std::string& message);
};

// Presents a reward that a player gets once, and claims it as it closes. Answers true then.
class SingleTimeGrantDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, headerText);
    SHOWN(QString, bodyText);
    SHOWN(Reward, reward);

public:
    static QCoro::Task<bool> Display(std::int32_t entityTemplateId);

    void Show(std::int32_t entityTemplateId);

private:
    void OnClosing() override;

    std::int32_t entityTemplateId_ = 0;
};

}
