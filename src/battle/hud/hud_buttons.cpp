/*
 * Decides when the battle's round buttons appear and what they show, from the state of
 * GameState::Player. The booster button polls that state frame by frame, since a countdown moves
 * on without an event. The menu buttons work out their indicators in Render, ahead of the base
 * class's part. A click opens a dialog or, for hyper mode, sets the player's multiplier directly.
 */
#include "battle/hud/hud_buttons.h"

#include <array>

#include "ads/display/ad_presenters.h"
#include "battle/dialogs/booster_dialogs.h"
#include "battle/hud/upgradable_items.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<BoosterButton> boosterRegistered;
static const QmlType<HyperModeButton> hyperModeRegistered;
static const QmlType<TowerMenuButton> towerMenuRegistered;
static const QmlType<ShopMenuButton> shopMenuRegistered;
static const QmlType<MinMergeLevelSetter> mergeLevelRegistered;

// --- Boosters

// A booster that came as a gift shows its time even before the buttons are introduced. Where towers merge by
// themselves for good, there is nothing left to boost.
bool BoosterButton::CanShow() const {
    if (booster_ == AutoMerge && Feature::IsUnlocked(KnownETs::AutoAutoMerge)) return false;
    return GameState::Player->IsBoosterActive(static_cast<schema::Booster>(booster_)) ||
           Feature::IsUnlocked(KnownETs::BoostersFeature);
}

void BoosterButton::componentComplete() {
    BaseHUDButton::componentComplete();
    FollowClock();
}

ScreenTask BoosterButton::FollowClock() {
    // QML has assigned the property by the time componentComplete runs, so one read serves the
    // whole loop.
    const auto booster = static_cast<schema::Booster>(booster_);
    for (;; co_await NextFrame()) {
        // The continue still passes through the loop's co_await, so a hidden button waits for the
        // next frame instead of spinning.
        if (!isVisible()) continue;
        const Player& player = *GameState::Player;
        const bool isSubscriber = player.IsSubscriptionActive();
        const auto before = std::tuple(locked_, isActive_, cooldownTimerText_);
        // Of the boosters only AutoMerge can be locked, and a subscription opens it even before
        // its feature is unlocked. This comes first, as the two values below build on it.
        locked_ = !isSubscriber && booster_ == AutoMerge && !Feature::IsUnlocked(KnownETs::AutoMergeFeature);
        isActive_ = !locked_ && player.IsBoosterActive(booster);
        cooldownTimerText_ = isActive_ && !isSubscriber
                                 ? Format::Clock(player.GetBoosterCooldown(booster) - GameTime::Now())
                                 : "";
        // The first tuple holds copies, while std::tie refers to the members as they are now. The
        // signal goes out only if one of them differs, not in each frame.
        if (before != std::tie(locked_, isActive_, cooldownTimerText_)) emit changed();
    }
}

void BoosterButton::OnClicked() {
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
    switch (booster_) {
        case Coins: return TaskExtensions::WrapErrors(ActivateCoinBoosterDialog::Display(false));
        case Towers: return TaskExtensions::WrapErrors(ActivateTowerBoosterDialog::Display(false));
        case AutoMerge: return TaskExtensions::WrapErrors(ActivateAutoMergeBoosterDialog::Display());
    }
}

// --- Hyper mode

bool HyperModeButton::CanShow() const { return GameState::Player->IsHyperModeEnabled(); }

QString HyperModeButton::Text() const {
    const float multiplier = GameState::Player->GetHyperModeMultiplier();
    constexpr std::array Limits{1.0f, 2.0f, 4.0f, 6.0f};  // an arrow more above each
    // A multiplier of 1 exceeds no limit and gives one arrow; 2 gives two, 4 three, 6 four and 8
    // five.
    return QString(1 + std::ranges::count_if(Limits, [&](float limit) { return multiplier > limit; }), '>');
}

void HyperModeButton::OnHyperModeButtonClicked() {
    Player& player = *GameState::Player;
    const float multiplier = player.GetHyperModeMultiplier();
    // Clicks lead from 1 to 2, 4, 6, 8 and back to 1. The first step is a case of its own, since
    // adding 2 to 1 would give 3.
    const float faster = multiplier <= 1 ? 2 : multiplier + 2;
    player.SetHyperModeMultiplier(faster > 8 ? 1 : faster);
    emit changed();
}

// --- The others

void TowerMenuButton::Render() {
    upgradeIndicator_ = CanAnythingBeUpgraded();
    BaseHUDButton::Render();
}

void ShopMenuButton::Render() {
    // The availability of a video is read at this moment, so the indicator follows it only with
    // the next Render.
    chestIndicator_ = ChestCooldownUtils::AreAnyFreeOrAdChestsAvailable(*GameState::Player,
                                                                        SpawnRewardedVideo::IsAvailable());
    BaseHUDButton::Render();
}

// It belongs to the price of a new tower, and a full shelf shows the basket there.
bool MinMergeLevelSetter::CanShow() const {
    return MinMergeLevel() > 1 && !GameState::Player->IsMergeBoardFull();
}

int MinMergeLevelSetter::MinMergeLevel() const { return GameState::Player->Record().min_merge_level(); }

}

#include "moc_hud_buttons.cpp"
