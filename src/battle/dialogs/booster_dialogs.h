#pragma once

#include <QtQml/qqmlregistration.h>

#include "battle/dialogs/video_offer_dialog.h"
#include "schema/player/booster.pb.h"

namespace Zedoza::Game {

// Whether it is news to a player who has just lost: help that is already running is none, nor are more coins
// for a full purse.
bool IsWorthOffering(schema::Booster booster);

// Shows how a booster stands, and starts it or makes it last longer.
class ActivateBoosterDialog : public VideoOfferDialog {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("A layout names the booster's own dialog")
    SHOWN(bool, fromWaveLost);
    SHOWN(bool, isActive);
    SHOWN(QString, timerText);
    SHOWN(QString, bottomText);  // in place of the buttons
    SHOWN(QString, activateText);
    SHOWN(bool, canActivate);
    SHOWN(bool, showsVideoIcon);
    SHOWN(bool, showsSubscribeButton);
    SHOWN(bool, showsChainRewards);
    SHOWN(double, chainFill);
    SHOWN(int, chainGems);

public:
    struct Params {
        schema::Booster booster{};
        bool fromWaveLost = false;
        double fullChain = 9;           // the chain counter that would fill the bar
        std::int32_t featureEtid = -1;  // -1: not gated
        // The device's switch for the booster's effect; without one it is always on.
        std::function<bool()> getPref{};
        std::function<void(bool)> setPref{};
    };

    void Show(const Params& params);
    Q_INVOKABLE void OnActivateClicked();
    Q_INVOKABLE void OnSubscribeClicked();

protected:
    virtual void OnActivated() {}

private:
    bool IsSwitchedOff() const { return params_.getPref && !params_.getPref(); }
    void SetupUI();
    void SetupLockedUI();
    void SetupDisabledUI();
    void SetupOfferUI();
    ScreenTask Activate();

    Params params_;
};

class ActivateCoinBoosterDialog : public ActivateBoosterDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display(bool waveLost);
};

class ActivateTowerBoosterDialog : public ActivateBoosterDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display(bool waveLost);
};

class ActivateAutoMergeBoosterDialog : public ActivateBoosterDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display();

private:
    void OnActivated() override { Close(); }
};

// Offers one booster, drawn from those that have room for another stack.
class WaveFailedDialog : public VideoOfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, offersCoinBooster);
    SHOWN(bool, offersTowerBooster);
    SHOWN(QString, activateText);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnActivateClicked() { Activate(); }

private:
    ScreenTask Activate();
};

}
