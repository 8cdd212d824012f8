#pragma once

#include <memory>

#include "social/events/standings.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Services::Social {
struct EventInstance;
struct EventLeaderboard;
}

// The parts of an event that stand within larger screens.
namespace Zedoza::Game {

using SharedEvent = std::shared_ptr<Services::Social::EventInstance>;

// The root of an event's picture.
class EventSplashImage : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, name);

public:
    void Render(const Services::Social::EventInstance& event);
};

// An event's board of players or of teams. Each time it is displayed it shows what is loaded, and then asks
// the service if that is out of date, or if whoever takes part has none yet.
class EventLeaderboardView : public TabContent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ofTeams MEMBER ofTeams_)
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    SHOWN(bool, isLoading);
    SHOWN(QString, emptyText);

public:
    void SetEvent(SharedEvent event);
    void Display() override;

private:
    const Services::Social::EventLeaderboard* Board() const;
    ScreenTask LoadAndRenderLeaderboard();
    ScreenTask RenderLeaderboard(SharedEvent event);

    SharedEvent event_;
    bool ofTeams_ = false;
    Standings rows_;
};

// The event tab of the team's home: the team event that runs, or the wait for the next.
class TeamEventView : public TabContent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TabContainer* tabContainer MEMBER tabContainer_)  // its pages are EventLeaderboardViews
    SHOWN(QString, phase);                                       // "event", "soon_event", "no_event"
    SHOWN(QString, name);
    SHOWN(QString, icon);   // an asset
    SHOWN(QString, timer);  // to the event's end, or to its start
    SHOWN(bool, hasInterTeamTab);

public:
    void Display() override;

private:
    void Render();
    void Tick();

    TabContainer* tabContainer_ = nullptr;
    SharedEvent active_;
    SharedEvent upcoming_;
    bool isTicking_ = false;
};

}
