/*
 * Shows the next tiers of a stepped offer and lets the player claim the first of them, which is
 * bought in the store, earned with a video or free. GetNextTiers decides what is on offer; the
 * automatic prompt, the dialog and the HUD button ask it through IsOnOffer. Setup is handed to
 * KeepFresh and rebuilds the rows from the player's state. A claim holds an action while it runs,
 * and Setup leaves the rows alone meanwhile, so the claimed tier stays in place until its
 * animation is over.
 */
#include "shop/offers/progressive_iap_dialog.h"

#include "ads/display/ad_presenters.h"
#include "commands/economy/offer_commands.h"
#include "commands/session/flag_commands.h"
#include "player/features/progressive_iap_manager.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "shop/store/checkout.h"
#include "ui/texts/format.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<ProgressiveIAPDialog> registered;
static const QmlType<ProgressiveHUDButton> buttonRegistered;

namespace {

constexpr std::size_t TiersLaidOut = 4;
constexpr auto ClaimAnimationTime = 1750ms;  // the layout's motion fits into it
constexpr auto TimeBetweenPrompts = 12h;

// A tier without a product counts as sold, so free and video tiers don't end the trail.
bool IsSold(const schema::ProgressiveIapItem& tier) {
    return !tier.iap_etid() || ServiceLocator::IapManager->IsSold(tier.iap_etid());
}

// As many as the layout shows. The trail ends before a tier that the store doesn't sell.
std::vector<const schema::ProgressiveIapItem*> GetNextTiers() {
    std::vector<const schema::ProgressiveIapItem*> tiers;
    if (!ProgressiveIapManager::IsActive(*GameState::Player)) return tiers;
    const auto& items = ProgressiveIapManager::GetItems(*GameState::Player);
    int index = ProgressiveIapManager::GetState(*GameState::Player).index();
    // Stops at the first unsold tier instead of skipping it, since tiers are claimed in order. At
    // index 5 of 7 items it returns tiers 5 and 6, or only 5 if the store doesn't sell 6.
    for (; index < items.size() && tiers.size() < TiersLaidOut && IsSold(items[index]); ++index)
        tiers.push_back(&items[index]);
    return tiers;
}

bool IsOnOffer() { return !GetNextTiers().empty(); }

ProgressiveIAPRewardItem SetupReward(const schema::Grant& grant) {
    ProgressiveIAPRewardItem reward{Reward::Of(grant).icon, Format::Times(grant.grant_amount())};
    // Only expiring resources get a time label, in whole hours: 7200 seconds become 2.
    if (grant.grant_type() == schema::ExpiringResourceGrant)
        reward.timeLabel = QLoc::alize("limited_time_resource_timer_2",
                                       {{"time", std::to_string(grant.expiring_seconds() / 3600)}});
    return reward;
}

ProgressiveIAPListItem SetupItem(const schema::ProgressiveIapItem& tier) {
    ProgressiveIAPListItem row{.box = ToQt(tier.display_asset().path())};
    for (const schema::Grant& grant : tier.iap_etid() ? Checkout::GrantsOf(tier.iap_etid()) : tier.rewards())
        row.rewards << QVariant::fromValue(SetupReward(grant));
    // A product takes precedence over is_rv, in the same order in which ClaimNextTier picks its
    // path.
    row.price = tier.iap_etid() ? Checkout::PriceOf(tier.iap_etid())
                : tier.is_rv()  ? Price::Video()
                                : Price::Free();
    return row;
}

// It goes on when the dialog is gone. A bought tier is claimed with its purchase, whenever that arrives.
QCoro::Task<bool> ClaimNextTier() {
    const schema::ProgressiveIapItem* tier = ProgressiveIapManager::GetNextItem(*GameState::Player);
    if (!tier) co_return false;
    if (tier->iap_etid())
        co_return (co_await Checkout::BuyProduct(tier->iap_etid(), Stats::FamilyProgressiveIap)).Successful;

    // The command gets this moment too, so a video that began inside the window still counts if it
    // ends after it.
    const DateTime offeredOn = GameTime::Now();  // the window may close during the video
    if (tier->is_rv()) {
        const auto video =
            co_await SpawnRewardedVideo::Spawn({true, "progressive_iap"}, Stats::FamilyProgressiveIap);
        TaskExtensions::WrapErrors(SpawnRewardedVideo::TellIfCutShort(video));
        // Asks again which tier was next at that moment. If it is no longer the same one, the
        // command would claim a tier the video wasn't watched for, so nothing is claimed.
        if (!video.ShouldReward || ProgressiveIapManager::GetNextItem(*GameState::Player, offeredOn) != tier)
            co_return false;
    }
    // Must exist before the command runs and lives until the coroutine returns, so that it covers
    // the grants the command makes.
    const Subscription chests = Checkout::ShowChests();
    co_await PlayerCommand::Enqueue(ClaimNextProgressiveIapRewardsCommand::Create(offeredOn));
    co_await SpawnRewardedVideo::Closed();
    co_return true;
}

}

bool ProgressiveIAPDialog::ShouldAutoShow() {
    const auto lastPrompt = GameState::Player->TryGetTimerDateTime(SavedTimes::ProgressiveOfferPrompt);
    // Without a saved prompt the dialog may show at once; otherwise exactly 12 hours are enough.
    return IsOnOffer() && (!lastPrompt || GameTime::Now() - *lastPrompt >= TimeBetweenPrompts);
}

QCoro::Task<bool> ProgressiveIAPDialog::Display(bool isAutomatic) {
    // Only an automatic showing restarts the 12 hours. Opening the dialog from the HUD button
    // doesn't put off the next prompt.
    if (isAutomatic)
        TaskExtensions::WrapErrors(
            PlayerCommand::Enqueue(SetTimerCommand::Create(std::string(SavedTimes::ProgressiveOfferPrompt))));
    return ShowDialog<ProgressiveIAPDialog>("UI/Dialogs/ProgressiveIAPDialog");
}

void ProgressiveIAPDialog::Show() {
    SetAnswer(true);
    isDeveloperBuild_ = !GameConstants::IsReleaseBuild;
    // Read once, so the dialog stays tied to the window it was opened in even if the player's
    // state changes beneath it.
    endsAt_ = ProgressiveIapManager::GetState(*GameState::Player).ends_at().seconds();
    KeepFresh([this] { Setup(); }, 250ms);
}

void ProgressiveIAPDialog::Setup() {
    if (IsBusy()) return;  // neither the next tier nor the window's end interrupts a claim
    // This also ends the dialog after the last tier: the claim's final call to Setup finds no
    // tiers left and closes it.
    if (!IsOnOffer() || GameTime::Now() > DateTime::FromUnixSeconds(endsAt_)) return Close();

    std::vector<ProgressiveIAPListItem> rows;
    for (const schema::ProgressiveIapItem* tier : GetNextTiers()) rows.push_back(SetupItem(*tier));
    tiers_.Refresh(std::move(rows));
}

void ProgressiveIAPDialog::OnEscapePressed() {
    // During the animation the claim has already gone through, so leaving is allowed; before that,
    // Escape does nothing.
    if (!IsBusy() || isCelebrating_) Close();
}

ScreenTask ProgressiveIAPDialog::BeginClaimNextRewards() {
    // The action lives to the end of the whole if statement, the else branch included. It
    // therefore covers the claim and the animation but is released before Setup, which would
    // otherwise see a busy dialog and not move the tiers up.
    if (const Action action = BeginAction(); !action) co_return;
    else if (co_await ClaimNextTier()) co_await PlayClaimAnimation();
    Setup();
}

ScreenTask ProgressiveIAPDialog::TestClaimAnimation() {
    // Claims nothing. Holding the action keeps Setup from replacing the rows while they move.
    if (const Action action = BeginAction()) co_await PlayClaimAnimation();
}

ScreenTask ProgressiveIAPDialog::PlayClaimAnimation() {
    ServiceLocator::Sound->PlayClip("CashRegister");
    isCelebrating_ = true;
    emit changed();
    co_await Delay(ClaimAnimationTime);
    isCelebrating_ = false;
    emit changed();
}

bool ProgressiveHUDButton::CanShow() const { return IsOnOffer(); }

void ProgressiveHUDButton::Render() {
    isFree_ = ProgressiveIapManager::IsNextItemFree(*GameState::Player);
    label_ = QLoc::alize(isFree_ ? "progressivehudbutton_freelabel" : "progressivehudbutton_label");
    BaseHUDButton::Render();
}

void ProgressiveHUDButton::OnClicked() {
    // Asks again on the click, because the offer may have ended since the button was last drawn.
    if (IsOnOffer()) TaskExtensions::WrapErrors(ProgressiveIAPDialog::Display(false));
}

}

#include "moc_progressive_iap_dialog.cpp"
