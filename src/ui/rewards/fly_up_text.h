#pragma once

#include <chrono>
#include <string>

#include "player/rules/grant_manager.h"
#include "ui/rewards/flight.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

// What the player just got, or a few words: it rises to the middle of the screen and flies off a moment
// later.
class FlyUpText : public Flight {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER text_ NOTIFY changed)
    Q_PROPERTY(int currencyEtid MEMBER currencyEtid_ NOTIFY changed)

public:
    using Milliseconds = std::chrono::milliseconds;

    // Each ends when its last fly-up is gone; those of a list follow each other, each after the delay. Only
    // resource grants fly. A system one flies above the system's dialogs, too.
    static QCoro::Task<> Play(GrantList grants, Milliseconds delay = {}, bool system = false);
    static QCoro::Task<> Play(schema::Grant grant, Milliseconds delay = {}, bool system = false);
    static QCoro::Task<> Play(const schema::EntityTemplate& et, int amountGranted, Milliseconds delay = {},
                              bool system = false);
    static QCoro::Task<> PlayGeneric(std::string text, Milliseconds delay = {}, bool system = false);

signals:
    void changed();

private:
    static QCoro::Task<> Begin(std::string text, int currencyEtid, Milliseconds delay, bool system);

    QString text_;
    int currencyEtid_ = 0;  // 0: words alone
};

}
