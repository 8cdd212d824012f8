#pragma once

#include <optional>

#include "services/social/events/event_rewards.h"
#include "social/events/event_views.h"
#include "ui/dialogs/base_dialog.h"

// The dialogs that describe one event. They follow it from its start to its end while they are open.
namespace Zedoza::Game {

// What the three have in common.
class EventDialog : public BaseDialog {
    Q_OBJECT
    Q_PROPERTY(QQuickItem* splashImageContainer MEMBER splashImageContainer_)
    SHOWN(QString, header);
    SHOWN(QString, rules);
    SHOWN(bool, hasStarted);
    SHOWN(bool, hasEnded);
    SHOWN(QString, timeLeft);  // to the start, and then to the end

public:
    // The one that fits the event, and the player's part in it, at this moment.
    static QCoro::Task<> DisplayFor(SharedEvent event);
    // Whether one of them has shown the player that the event is over.
    static bool WasSeenOver(const Services::Social::EventInstance& event);

    void Show(SharedEvent event);

protected:
    virtual void OnEventOver();

    SharedEvent event_;

private:
    void Render();
    void LoadSplash();

    QQuickItem* splashImageContainer_ = nullptr;
};

// An event with a board of its players.
class EventDetailsDialog : public EventDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(EventLeaderboardView* leaderboard MEMBER leaderboard_)

public:
    static QCoro::Task<> Display(SharedEvent event);

    void Show(SharedEvent event);

private:
    EventLeaderboardView* leaderboard_ = nullptr;
};

// An event that the player plays alone, with the way to its next prize, or with the one that was just
// reached.
class SoloEventDetailsDialog : public EventDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, scoreIcon);   // an asset
    SHOWN(QString, rewardIcon);  // likewise
    SHOWN(QString, rewardAmount);
    SHOWN(QString, progressText);  // empty: the event has no prize
    SHOWN(qreal, progress);
    SHOWN(bool, isClaimed);

public:
    static QCoro::Task<> Display(SharedEvent event,
                                 std::optional<Services::Social::EventRewardTier> reached = {});

    void Show(SharedEvent event, std::optional<Services::Social::EventRewardTier> reached);
};

// An event that has not begun, or that the player has not joined. It closes when the event ends.
class EventNotRegisteredDialog : public EventDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display(SharedEvent event);

protected:
    void OnEventOver() override { Close(); }
};

}
