#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Shows which adverts are ready, and plays one. Nothing is granted for it.
class AdsTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, debugText);
    SHOWN(QString, toggleTestAdsButtonText);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnShowMediationDebuggerClicked();
    Q_INVOKABLE void OnShowCreativeDebuggerClicked();
    Q_INVOKABLE void OnPlayInterstitialClicked();
    Q_INVOKABLE void OnPlayRewardedVideoClicked();
    Q_INVOKABLE void OnToggleTestAdsClicked();

private:
    ScreenTask Follow(QCoro::Task<struct VideoAdDisplayResult> showing);
    void Render();

    std::string lastResult_ = "Tap a button above";
};

// Shows what is known of the player's consent, and asks for it again.
class ComplianceTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, debugText);
    SHOWN(bool, hasPrivacySettings);
    SHOWN(QString, toggleGDPRWhitelistText);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnPrivacySettingsButtonClicked();
    Q_INVOKABLE void OnResetCmpClicked();
    Q_INVOKABLE void OnRewshowCmpClicked();
    Q_INVOKABLE void OnSetGDPRApplies(bool doesApply);
    Q_INVOKABLE void OnToggleGDPRWhitelistClicked();

private:
    void Render();
};

}
