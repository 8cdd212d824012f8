/*
 * Shows one cross promotion as a dialog and turns a click on it into a reward claim and an opened
 * address. Show stores the promotion, records the impression and starts LoadSplash; only a loaded
 * picture leads on to RenderDetails, which fills the bound fields, and otherwise the dialog closes
 * itself. OnOkClicked closes with true, which OnClosing reads to tell a click from a dismissal.
 */
#include "prompts/cross_promotion/x_promo_dialog.h"

#include "commands/ads/ad_reward_commands.h"
#include "commands/ads/ad_tracking_commands.h"
#include "platform/addresses/address_opener.h"
#include "player/player.h"
#include "presentation/pictures/image_cache.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "prompts/cross_promotion/x_promo.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.XPromoDialog");
static const QmlType<XPromoDialog> registered;

constexpr auto SplashPatience = 4s;  // nobody has asked to see it

// Takes the grants by value, so the coroutine keeps its own copy through the delay, when the
// dialog and its promotion may be gone.
static QCoro::Task<> CelebrateLater(GrantList grants) {
    co_await Delay(1s);
    if (!grants.empty()) ServiceLocator::Sound->PlayClip("CashRegister");
    // The exchange hands out the old delay and moves it on: three grants start at 0, 500 and 1000
    // ms. None is awaited, so they overlap.
    for (auto delay = 0ms; const schema::Grant& grant : grants)
        WrapErrors(FlyUpText::Play(grant, std::exchange(delay, delay + 500ms)));
}

QCoro::Task<bool> XPromoDialog::Display(std::shared_ptr<const XPromo> promo) {
    return ShowDialog<XPromoDialog>({.AssetName = promo->Prefab}, promo);
}

void XPromoDialog::Show(std::shared_ptr<const XPromo> promo) {
    promo_ = std::move(promo);
    WrapErrors(PlayerCommand::Enqueue(RecordXPromoImpressionCommand::Create(promo_->Id)));
    Count(StatsAction::xpromo_viewed);
    LoadSplash();
}

ScreenTask XPromoDialog::LoadSplash() {
    const HiddenDialog hidden(*this);
    const ShownLoadingScreen loading(*this);
    co_await NextFrame();  // it may have to close, and is still being opened
    // The picture is only tested here, not kept: the screen gets its address from RenderDetails.
    // An empty QImage is the fallback for a late answer.
    const QImage splash = co_await AnswerWithin(
        SplashPatience, ServiceLocator::ImageCache->LoadImage(promo_->SplashImage), QImage());
    if (!splash.isNull()) co_return RenderDetails();
    log.Error("Failed to load splash image for xpromo, auto closing");
    Close();
}

void XPromoDialog::RenderDetails() {
    splash_ = ToQt(promo_->SplashImage);
    titleText_ = QLoc::OfOperator(promo_->TitleText);
    headerText1_ = QLoc::OfOperator(promo_->HeaderText1);
    headerText2_ = QLoc::OfOperator(promo_->HeaderText2);
    rewardPrefix_ = QLoc::OfOperator(promo_->RewardPrefix);
    rewardSuffix_ = QLoc::OfOperator(promo_->RewardSuffix);
    rewardCTA_ = QLoc::OfOperator(promo_->RewardCTA);
    buttonText_ = QLoc::OfOperator(promo_->ButtonText);
    hasReward_ = !promo_->Grants.empty();
    // Only the first grant is displayed, while OnOkClicked passes all of them to the claim.
    if (hasReward_) reward_ = Reward::Of(promo_->Grants[0]);
    emit changed();
}

void XPromoDialog::OnOkClicked() {
    if (IsClosed()) return;
    // When nothing can be claimed, the click is still counted and the address still opens.
    if (ClaimXPromoRewardCommand::CanClaim(*GameState::Player, promo_->Id)) {
        WrapErrors(PlayerCommand::Enqueue(ClaimXPromoRewardCommand::Create(promo_->Id, promo_->Grants)));
        WrapErrors(CelebrateLater(promo_->Grants));
    }
    Count(StatsAction::xpromo_clicked);
    AddressOpener::Current().Open(promo_->ActionUrl);
    CloseWith(true);
}

void XPromoDialog::OnClosing() {
    // promo_ is empty until Show has run, and Count reads through it.
    if (promo_ && !Answer()) Count(StatsAction::xpromo_dismissed);
}

void XPromoDialog::Count(StatsAction action) const {
    Stats::Count(action, StatsProp::id, promo_->Id, StatsProp::for_app_id, promo_->ToAppId);
}

}

#include "moc_x_promo_dialog.cpp"
