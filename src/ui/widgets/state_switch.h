#pragma once

#include <QCoroTask>
#include <QPointer>
#include <QQmlListProperty>
#include <QQuickItem>
#include <chrono>

namespace Zedoza::Game {

// What a StateSwitch shows in one of its states.
class StateSwitchObjects : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QQmlListProperty<QQuickItem> objects READ ObjectList)

public:
    QString Name;
    QList<QQuickItem*> Objects;

private:
    QQmlListProperty<QQuickItem> ObjectList() { return {this, &Objects}; }
};

// Shows one named group of items at a time, wherever they stand in the layout:
//     StateSwitch {
//         state: dialog.mode
//         StateSwitchObjects { name: "free"; objects: [claimButton] }
//         StateSwitchObjects { name: "w2e"; objects: [videoButton, hint] }
//     }
class StateSwitch : public QObject, public QQmlParserStatus {
    Q_OBJECT
    QML_ELEMENT
    Q_INTERFACES(QQmlParserStatus)
    Q_CLASSINFO("DefaultProperty", "groups")
    Q_PROPERTY(QQmlListProperty<Zedoza::Game::StateSwitchObjects> groups READ GroupList)
    Q_PROPERTY(QString state MEMBER state_ NOTIFY stateChanged)
    Q_PROPERTY(QString experimentName MEMBER experimentName_)  // the player's variant is the first state
    // An item of several groups shows with any of them; otherwise the last of them decides.
    Q_PROPERTY(bool setOnlyActive MEMBER setOnlyActive_)

public:
    Q_INVOKABLE bool HasState(const QString& state) const;
    // These two leave the property `state` as it is.
    Q_INVOKABLE void SetState(const QString& state);
    // Waits for layouts that fade from state to state.
    QCoro::Task<> SetStateFade(QString state, std::chrono::milliseconds duration);

signals:
    void stateChanged();

private:
    void classBegin() override {}
    void componentComplete() override;
    QQmlListProperty<StateSwitchObjects> GroupList() { return {this, &groups_}; }
    QHash<QQuickItem*, bool> ShownIn(const QString& state) const;

    QList<StateSwitchObjects*> groups_;
    QString state_;
    QString experimentName_;
    bool setOnlyActive_ = false;
    QSet<QQuickItem*> fadedOut_;
};

}
