#pragma once

#include "social/profile/shown_profile.h"
#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// One player within a larger screen: picture, name and score. For the player themselves it adds their
// experience, and follows the changes of their profile.
class PlayerProfileWidget : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ShownProfile profile READ Profile WRITE SetProfile NOTIFY changed)
    Q_PROPERTY(qint64 playerScore MEMBER playerScore_ NOTIFY changed)  // the player's own is looked up
    SHOWN(bool, showSuffix);
    Q_PROPERTY(QString screenName READ ScreenName NOTIFY changed)
    Q_PROPERTY(QString scoreText READ ScoreText NOTIFY changed)
    SHOWN(QString, xpText);
    SHOWN(qreal, xpFill);  // 0 to 1

public:
    ShownProfile Profile() const { return profile_; }
    void SetProfile(const ShownProfile& profile);
    QString ScreenName() const;
    QString ScoreText() const;

    // Eases the bar to its end, or to what the player has by now.
    // Waits for a screen that pays experience.
    ScreenTask AnimateProgressBar(bool full, std::int32_t levelConfigId);

signals:
    void xpAnimationStarted();

private:
    void UpdateXpProgressBar(std::int32_t levelConfigId);
    void OnProfileUpdated(const ShownProfile& profile);
    qreal ShowXp(std::int32_t xp);  // answers its share of the bar

    ShownProfile profile_;
    qint64 playerScore_ = 0;
    std::int32_t lastXpNeeded_ = 0;
    bool wasUpdated_ = false;
    Subscription myProfileUpdated_;
};

}
