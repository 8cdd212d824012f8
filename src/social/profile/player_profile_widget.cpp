/*
 * Shows a profile's name, score and XP bar. SetProfile subscribes to updates only for the player's
 * own profile, and UpdateXpProgressBar sets the XP threshold that ShowXp and the animation rely
 * on. The animation therefore has to come after it.
 */
#include "social/profile/player_profile_widget.h"

#include <QEasingCurve>

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/level_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<PlayerProfileWidget> registered;

static std::int32_t XpInLevel(std::int32_t levelConfigId) {
    const auto& states = GameState::Player->Record().level_state();
    // A level without a stored state counts as no XP.
    return states.contains(levelConfigId) ? states.at(levelConfigId).xp_in_level() : 0;
}

void PlayerProfileWidget::SetProfile(const ShownProfile& profile) {
    profile_ = profile;
    wasUpdated_ = false;
    // Drops the earlier subscription, or a widget now showing somebody else would be overwritten
    // by the player's own updates.
    myProfileUpdated_ = {};
    if (profile.IsMe()) {
        myProfileUpdated_ = SocialProfiles().OnMyProfileUpdated.Subscribe(
            [this](const auto& mine) { OnProfileUpdated(ShownProfile(mine)); });
        UpdateXpProgressBar(KnownETs::FeaturePlayerLevel);
    }
    emit changed();
}

void PlayerProfileWidget::OnProfileUpdated(const ShownProfile& profile) {
    profile_ = profile;
    wasUpdated_ = true;
    emit changed();
}

QString PlayerProfileWidget::ScreenName() const {
    return showSuffix_ || wasUpdated_ ? profile_.FullName() : profile_.Name();
}

QString PlayerProfileWidget::ScoreText() const {
    if (!profile_.IsKnown()) return {};
    return Format::Number(profile_.IsMe() ? ShownProfile::MyScore() : playerScore_);
}

void PlayerProfileWidget::UpdateXpProgressBar(std::int32_t levelConfigId) {
    lastXpNeeded_ = LevelManager::GetNextLevelTheshold(*GameState::Player, levelConfigId);
    xpText_.clear();
    // A threshold below 1 leaves the text empty and the bar at zero, and keeps ShowXp from
    // dividing by zero.
    xpFill_ = lastXpNeeded_ < 1 ? 0 : ShowXp(XpInLevel(levelConfigId));
}

qreal PlayerProfileWidget::ShowXp(std::int32_t xp) {
    // Whoever had reached the last level may hold more than a new one asks, until they next earn some.
    xp = std::min(xp, lastXpNeeded_);
    // Holding 150 where 100 are needed shows "100/100" and fills the bar to exactly 1.
    xpText_ = QString("%1/%2").arg(xp).arg(lastXpNeeded_);
    return qreal(xp) / lastXpNeeded_;
}

ScreenTask PlayerProfileWidget::AnimateProgressBar(bool full, std::int32_t levelConfigId) {
    constexpr double Duration = 0.5;  // seconds
    if (lastXpNeeded_ < 1) co_return;
    // The text jumps to its final value here; only the bar moves over time.
    const qreal target = ShowXp(full ? lastXpNeeded_ : XpInLevel(levelConfigId));
    emit xpAnimationStarted();

    const double start = RealTime();
    for (double progress = 0; progress < 1;) {
        co_await EndOfFrame();
        progress = (RealTime() - start) / Duration;
        // Each frame starts from the fill already reached, so halfway through, InQuad gives 0.25
        // and the bar covers a quarter of what remains. The last frame has progress of 1 or more,
        // which the curve limits to 1, so the bar lands on the target.
        xpFill_ = std::lerp(xpFill_, target, QEasingCurve(QEasingCurve::InQuad).valueForProgress(progress));
        emit changed();
    }
}

}

#include "moc_player_profile_widget.cpp"
