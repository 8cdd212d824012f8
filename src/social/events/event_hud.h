#pragma once

#include <QtQml/qqmlregistration.h>
#include <set>
#include <vector>

#include "social/events/event_views.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// One event's button; the root of the layout that the event names for it.
class EventHUDButton : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, name);
    SHOWN(QString, phase);  // "soon", "active", "over"
    SHOWN(QString, timeLeft);
    SHOWN(QString, position);  // the player's or the team's; empty where no place wins anything
    SHOWN(bool, hasClaimed);   // a prize of a solo event

public:
    void Init(SharedEvent event);
    Q_INVOKABLE void OnClick() const;

private:
    void Render();

    SharedEvent event_;
};

// The row of event buttons: for those that run, then those that ended unseen, then those to come. Whenever
// the player is left alone with it, it hands out the prizes that are due.
class SimpleEventHUD : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* eventLayoutGroup MEMBER eventLayoutGroup_)  // the buttons' parent
    Q_PROPERTY(int maxEvents MEMBER maxEvents_)

public:
    void Render() override;

private:
    struct Entry {
        SharedEvent event;
        EventHUDButton* button;  // null where its layout is missing
    };

    bool IsFull() const { return std::ssize(entries_) >= maxEvents_; }
    bool Has(const SharedEvent& event) const;
    bool IsRunning(const std::string& templateName) const;  // whose next round isn't news yet
    void Add(const SharedEvent& event);
    void PruneEvents();
    void Remove(bool (*mayGo)(const Services::Social::EventInstance&));
    ScreenTask HandOutRewards();
    std::optional<std::int64_t> TakeClaimableEvent(bool isTeamEvent);

    QQuickItem* eventLayoutGroup_ = nullptr;
    int maxEvents_ = 1;
    std::vector<Entry> entries_;
    std::set<std::int64_t> claimsTried_;  // one that failed waits for the player's next visit
};

// The player's score in the event that they are playing. New points fly to it, and are counted as they land.
class EventHUDScore : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    enum class LevelType { UnknownLevelType, ProgressionLevelType, DailyLevelType };
    Q_ENUM(LevelType)

private:
    Q_PROPERTY(LevelType levelType MEMBER levelType_)                   // a daily level has no counter
    Q_PROPERTY(bool waitsForRegistration MEMBER waitsForRegistration_)  // else any running event will do
    SHOWN(QString, amount);
    SHOWN(QString, icon);  // an asset

public:
    bool CanShow() const override;
    void Render() override;
    Q_INVOKABLE void OnClicked() const;

signals:
    void scored();

private:
    SharedEvent FindRelevantEvent() const;
    ScreenTask SendScoreDoober(int index);
    void ReceiveSingleScoreDoober();
    void ShowAmount();

    LevelType levelType_ = LevelType::UnknownLevelType;
    bool waitsForRegistration_ = false;
    SharedEvent event_;
    std::int32_t syncScore_ = 0;  // as shown
    int doobersUnderWay_ = 0;
};

}
