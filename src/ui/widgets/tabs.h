#pragma once

#include <QtQml/qqmlregistration.h>
#include <functional>
#include <map>

#include "ui/items/screen_item.h"
#include "ui/widgets/game_button.h"

// One of several pages behind a row of buttons. TabBar and Tab are their looks.
namespace Zedoza::Game {

class TabButton;
class TabContainer;

// A page that wants to know when it is shown. Any other item serves as a page too.
class TabContent : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT

public:
    QPointer<TabButton> Button;

    virtual void Init(TabButton& button);
    virtual void Display();
    virtual void Hide();
    virtual QCoro::Task<> PromptInterstitial() { co_return; }

signals:
    void displayed();
    void hidden();
};

// A page that listens to events only while it is shown.
class BaseHomeTabContent : public TabContent {
    Q_OBJECT

public:
    void Display() override;
    void Hide() override;

protected:
    virtual void Subscribe() { Unsubscribe(); }
    virtual void Unsubscribe() {}
};

class TabButton : public GameButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString tabName MEMBER TabName NOTIFY changed)
    Q_PROPERTY(QString label MEMBER label_ NOTIFY changed)
    Q_PROPERTY(QQuickItem* contents MEMBER Contents NOTIFY changed)  // none: the tabs only filter a list
    Q_PROPERTY(bool isActive READ IsActive NOTIFY isActiveChanged)

public:
    QString TabName;
    QQuickItem* Contents = nullptr;
    std::function<void(TabButton&)> ClickOverrideHandler;  // in place of switching

    TabButton() { connect(this, &GameButton::clicked, this, &TabButton::OnClicked); }

    void SetLabel(const QString& label);
    bool IsActive() const { return isActive_; }
    void OnClicked();

signals:
    void changed();
    void isActiveChanged();

private:
    friend class TabContainer;

    void SetContentsShown(bool isShown);

    QPointer<TabContainer> container_;
    QString label_;
    bool isActive_ = false;
};

class TabContainer : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* tabButtonContainer MEMBER tabButtonContainer_)  // its children are the buttons
    Q_PROPERTY(QString defaultTab MEMBER defaultTab_)                      // without one, the first
    Q_PROPERTY(bool initsItself MEMBER initsItself_)  // false: no page is displayed before Init is called
    Q_PROPERTY(QString activeTabName READ ActiveTabName NOTIFY activeTabChanged)

public:
    // Takes in the buttons there are by now, and shows the named tab or the default one.
    Q_INVOKABLE void Init(const QString& initialTabName = {});
    Q_INVOKABLE void SetTabActive(const QString& tabName);
    // Known by its name after the next Init. Null when there is no such asset.
    TabButton* AddTab(const QString& tabName, const QString& label, QQuickItem* contents,
                      std::string_view buttonAsset = "UI/Widgets/Tab");

    QList<TabButton*> TabButtons() const;
    TabButton* ActiveTab() const { return activeTab_; }
    QString ActiveTabName() const { return activeTab_ ? activeTab_->TabName : QString(); }

signals:
    void activeTabChanged();

protected:
    void componentComplete() override;

private:
    QQuickItem* tabButtonContainer_ = this;
    QString defaultTab_;
    bool initsItself_ = true;
    std::map<QString, QPointer<TabButton>> tabNameToTabs_;
    QPointer<TabButton> activeTab_;
};

}
