/*
 * Shows a subscriber the grants that have come due, claims them, and plays a short welcome splash
 * for a new subscription. Relevance needs both a membership that is beyond doubt and pending
 * grants. Show looks the grants up again, keeps a copy, enqueues the claim and fills the reward
 * list; OnClosing then celebrates the kept copy. The splash runs on a timer and closes itself.
 */
#include "shop/subscription/subscriber_rewards_dialog.h"

#include "commands/progression/reward_commands.h"
#include "player/player.h"
#include "player/rules/subscriptions.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "shop/store/checkout.h"
#include "shop/store/iap_manager.h"
#include "ui/items/animation.h"
#include "ui/rewards/reward_items.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<SubscriberRewardsDialog> registered;
static const QmlType<SubscriptionCelebrationSplash> splashRegistered;

constexpr auto SplashFadeTime = 250ms;
constexpr auto SplashHoldTime = 1600ms;

QCoro::Task<bool> SubscriberRewardsDialog::Display() {
    return ShowDialog<SubscriberRewardsDialog>("UI/Dialogs/SubscriberRewardsDialog");
}

QCoro::Task<bool> SubscriberRewardsDialog::DisplayIfRelevant() {
    co_return IsRelevant() && co_await Display();
}

// Whoever's paid time is over may have left the club, which only the store knows.
static bool IsSurelyMember(const Player& player) {
    return player.Record().gratis_account() || HasPaidTimeLeft(player, GameTime::Now()) ||
           ServiceLocator::IapManager->IsMembershipConfirmed();
}

bool SubscriberRewardsDialog::IsRelevant() {
    const Player& player = *GameState::Player;
    return IsSurelyMember(player) && CheckForSubscriberGrants(player, GameTime::Now());
}

void SubscriberRewardsDialog::Show() {
    const auto pending = CheckForSubscriberGrants(*GameState::Player, GameTime::Now());
    // Display can be called without IsRelevant, so nothing may be pending here; the dialog then
    // closes before an answer is set or a claim enqueued.
    if (!pending) return Close();
    claimed_ = pending->grants;
    SetAnswer(true);
    TaskExtensions::WrapErrors(
        PlayerCommand::Enqueue(ClaimSubscriberRewardsCommand::Create(pending->grantCount)));

    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
    // A grant that Load gives no item for is left out of the list, but stays in claimed_ for the
    // celebration.
    for (const schema::Grant& grant : claimed_)
        if (const auto reward = ShopBundleSingleItem::Load(grant)) rewards_ << QVariant::fromValue(*reward);
}

void SubscriberRewardsDialog::OnClosing() {
    if (Answer()) Checkout::CelebrateGrants(claimed_);
}

QCoro::Task<> SubscriptionCelebrationSplash::Display() {
    return ShowDialog<SubscriptionCelebrationSplash>("UI/Dialogs/SubscriptionCelebrationSplash");
}

ScreenTask SubscriptionCelebrationSplash::PlayAndHide() {
    setOpacity(0);
    // Not awaited, so the fade in runs inside the hold: 1600 ms, then 250 ms of fading out, about
    // 1850 ms until Close.
    TaskExtensions::WrapErrors(Animate(this, "opacity", 1.0, SplashFadeTime));
    ServiceLocator::Sound->PlayClip("LevelComplete");
    co_await Delay(SplashHoldTime);
    co_await Animate(this, "opacity", 0.0, SplashFadeTime);
    Close();
}

}

#include "moc_subscriber_rewards_dialog.cpp"
