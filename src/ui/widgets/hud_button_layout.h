#pragma once

#include <QQuickItem>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// A feature's button on the heads-up display, as large as the first thing in it. Its layout asks twice a
// second whether it can show and has it render if so: that is when a badge is counted anew.
class BaseHUDButton : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int featureEtid MEMBER featureEtid_)  // hidden while that is locked; 0: it needs none
    Q_PROPERTY(bool isWanted MEMBER isWanted_)       // for a button that needs no type of its own

public:
    bool IsFeatureOpen() const;

    [[nodiscard]] virtual bool CanShow() const { return isWanted_; }
    virtual void Render();  // says `changed`, too
    virtual void Hide() { setVisible(false); }

protected:
    void componentComplete() override;

private:
    int featureEtid_ = 0;
    bool isWanted_ = true;
};

// A place of the heads-up display: of the buttons in it, the first that can show do, as many as it has room
// for. Beside those that its layout names, it holds every layout of its folder, in the order of their names.
class HUDButtonLayout : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString folder MEMBER folder_)  // "UI/Hud/Village/Gifts"
    Q_PROPERTY(int capacity MEMBER capacity_)
    Q_PROPERTY(QQuickItem* holder MEMBER holder_)  // the buttons' parent; without one, the place itself

public:
    Q_INVOKABLE void Render();
    // As a tap on the first button that shows.
    Q_INVOKABLE void Click();

protected:
    void componentComplete() override;

private:
    void AddButtonsOfFolder();
    ScreenTask KeepRendering();

    QString folder_;
    int capacity_ = 1;
    QQuickItem* holder_ = this;
};

}
