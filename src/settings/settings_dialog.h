#pragma once

#include <QtQml/qqmlregistration.h>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// What the player has chosen for this device, and the way to profile, support and account. Every change
// counts at once; closing saves them.
class SettingsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(float soundVolume READ SoundVolume NOTIFY changed)  // 0 to 1
    Q_PROPERTY(float musicVolume READ MusicVolume NOTIFY changed)  // 0 to 1
    Q_PROPERTY(bool isHapticsOn READ IsHapticsOn NOTIFY changed)
    Q_PROPERTY(bool isAutoMergeOn READ IsAutoMergeOn NOTIFY changed)
    Q_PROPERTY(QString playerId READ PlayerId CONSTANT)
    Q_PROPERTY(QString appVersion READ AppVersion CONSTANT)
    SHOWN(ShownProfile, profile);
    SHOWN(QString, score);
    SHOWN(QString, language);
    SHOWN(QString, chatDebug);  // empty but for developers
    SHOWN(bool, offersAutoMerge);
    SHOWN(bool, offersSocialNetwork);
    SHOWN(bool, offersPromoCodes);

public:
    static QCoro::Task<> Display();

    void Show();

    float SoundVolume() const;
    float MusicVolume() const;
    bool IsHapticsOn() const;
    bool IsAutoMergeOn() const;
    QString PlayerId() const;
    QString AppVersion() const;

    Q_INVOKABLE void OnSoundSliderVolumeChanged(float volume);  // while a finger drags it
    Q_INVOKABLE void OnSoundIconClicked();
    Q_INVOKABLE void OnSoundMutedIconClicked();
    Q_INVOKABLE void OnMusicSliderVolumeChanged(float volume);
    Q_INVOKABLE void OnMusicIconClicked();
    Q_INVOKABLE void OnMusicMutedIconClicked();
    // Each switch has two faces: a click on "on" switches off, and the other way round.
    Q_INVOKABLE void OnHapticsOnClicked();
    Q_INVOKABLE void OnHapticsOffClicked();
    Q_INVOKABLE void OnProfileClicked();
    Q_INVOKABLE void OnEditProfileClicked();
    Q_INVOKABLE void OnAutoMergeOnClicked();
    Q_INVOKABLE void OnAutoMergeOffClicked();

    Q_INVOKABLE void OnLocaleButtonClicked();
    Q_INVOKABLE void OnSupportButtonClicked() { WriteToSupport(); }
    Q_INVOKABLE void OnFacebookConnectClicked() { ConnectSocialNetwork(); }
    Q_INVOKABLE void OnDeleteAccountClicked() { ConfirmDeletion(); }
    Q_INVOKABLE void OnPromotionCodeClicked();
    // This game's layout has no button for these two, which wait for a store that asks for them.
    Q_INVOKABLE void OnRestorePurchasesClicked();
    Q_INVOKABLE void OnSubscriptionInformationClicked();

protected:
    void OnClosing() override;

private:
    void Render();
    ScreenTask WriteToSupport();
    ScreenTask ConnectSocialNetwork();
    ScreenTask ConfirmDeletion();
    void SetSoundVolume(float volume);
    void SetMusicVolume(float volume);

    float restoreSoundVolume_ = 1;  // what a muted one goes back to
    float restoreMusicVolume_ = 1;
    double lastClipTime_ = -1;  // seconds since start
};

}
