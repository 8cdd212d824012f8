#pragma once

#include <QtQml/qqmlregistration.h>

#include "runtime/logging/stats.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

struct XPromo;

// Shows a promotion once its picture is there. Answers whether the player followed it.
class XPromoDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, splash);  // its address, once the cache has it
    SHOWN(QString, titleText);
    SHOWN(QString, headerText1);
    SHOWN(QString, headerText2);
    SHOWN(QString, rewardPrefix);
    SHOWN(QString, rewardSuffix);
    SHOWN(QString, rewardCTA);
    SHOWN(QString, buttonText);
    SHOWN(bool, hasReward);
    SHOWN(Reward, reward);  // the first

public:
    static QCoro::Task<bool> Display(std::shared_ptr<const XPromo> promo);

    void Show(std::shared_ptr<const XPromo> promo);
    Q_INVOKABLE void OnOkClicked();

protected:
    void OnClosing() override;

private:
    ScreenTask LoadSplash();
    void RenderDetails();
    void Count(StatsAction action) const;

    std::shared_ptr<const XPromo> promo_;
};

}
