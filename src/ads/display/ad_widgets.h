#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Shows one of two things by whether a rewarded video can be offered. Either may be left out.
class RewardedVideoButtonToggle : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* readyObject MEMBER readyObject_)
    Q_PROPERTY(QQuickItem* notReadyObject MEMBER notReadyObject_)
    SHOWN(bool, isReady);

public:
    Q_INVOKABLE void OnClickUnavailable();  // waits for a button that stays while no video is ready

protected:
    void componentComplete() override;

private:
    void UpdateNow();

    QQuickItem* readyObject_ = nullptr;
    QQuickItem* notReadyObject_ = nullptr;
};

// Lifts its children while the banner is wanted. For what doesn't follow SafeArea.
class AdSensitiveUI : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double offsetY MEMBER offsetY_)

protected:
    void componentComplete() override;

private:
    void UpdateNow();

    double offsetY_ = 200;
    bool adsVisible_ = false;
};

// The settings' way to the consent form; hidden where the law asks for none.
class PrivacyOptions : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isRequired READ IsRequired CONSTANT)

public:
    bool IsRequired() const;
    Q_INVOKABLE void OnClicked() { ShowForm(); }

private:
    ScreenTask ShowForm();
};

}
