#pragma once

#include "ads/offer_wall/rewarded_tab_content.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// The page of rewarded play, as a dialog.
class RewardedAppTabDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(RewardedTabContent* content MEMBER content_)

public:
    static QCoro::Task<> Display();

    void Show() { content_->Display(); }
    void OnEscapePressed() override;  // leaves the cash-out panel first

private:
    RewardedTabContent* content_ = nullptr;
};

// Says once what there is to earn.
class RewardedAppTutorialDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, usdValue);

public:
    static bool ShouldDisplay();
    static QCoro::Task<> Display();

    void Show();

private:
    void OnClosing() override;
};

// The village's way into rewarded play; the first time, by way of the introduction.
class WalletHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, balance);
    SHOWN(bool, isCalling);

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnClicked() { Open(); }

private:
    ScreenTask Open();
};

}
