#pragma once

#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/hud_button_layout.h"
#include "ui/widgets/reward.h"

// A partner runs an offer wall on the web. The game only leads there, and thanks the player once.
namespace Zedoza::Game {

// Opens the partner's page; the reward follows shortly. The source is "shop" or "lobby_pill".
QCoro::Task<> OfferWallSignUpFlow(std::string source);

// Gives the reward of a sign-up, if it is still owed; answers whether it was.
QCoro::Task<bool> OfferWallCheck();

class OfferWallSignUpDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(Reward, reward);
    SHOWN(QString, rewardLabel);

public:
    static QCoro::Task<> Display(std::string source);

    void Show(const std::string& source);
    Q_INVOKABLE void OnSignUpClicked() { SignUp(); }

private:
    ScreenTask SignUp();

    std::string source_;
};

class OfferWallLobbyPill : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnClicked() { TaskExtensions::WrapErrors(OfferWallSignUpDialog::Display("lobby_pill")); }
};

}
