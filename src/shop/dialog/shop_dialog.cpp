/*
 * Builds the shop's tabs from the visible shelves and carries out the purchases that the shelves
 * ask for. Each purchase begins an action first, so a second tap or escape can't interfere while
 * one is open. Success is stored as the dialog's answer, often without closing, so the player can
 * go on shopping and Display still reports the purchase at the end. After a purchase with
 * resources the active shelf is filled again from the current view.
 */
#include "shop/dialog/shop_dialog.h"

#include <algorithm>

#include "ads/display/ad_presenters.h"
#include "ads/mediation/conversion_events.h"
#include "analytics/adjust_manager.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "presentation/qml/qml_type.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/shop.pb.h"
#include "shop/dialog/promotion_code_entry_dialog.h"
#include "shop/shelves/item_purchase.h"
#include "shop/subscription/subscription_signup_flow.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ShopDialog");
static const QmlType<ShopDialog> registered;
static const QmlType<ShopHUDButton> buttonRegistered;

QCoro::Task<ShopPurchaseResult> ShopDialog::Display(ShoppingContext) {
    const ShopPurchaseResult result = co_await ShowDialog<ShopDialog>("UI/Shop/ShopDialog_NEW");
    // Raised once the dialog has ended, whether or not something was bought.
    OnShopClosed.Raise();
    co_return result;
}

void ShopDialog::Show() {
    if (const auto adjust = ServiceLocator::Adjust) adjust->LogEvent(AdjustEvent::enter_shop);
    ConversionEvents::TrackGameShopEnter();
    Trace::LogOnce("Shop Shown");
    takesPromoCodes_ = Feature::IsUnlocked(KnownETs::FeaturePromoCodes);
    // Connected before the tabs are built, so that a tab change signalled during Init is counted
    // too.
    connect(tabs_, &TabContainer::activeTabChanged, this, [this] {
        Stats::Count(StatsAction::shop_change_tab, StatsProp::tab_name, tabs_->ActiveTabName().toStdString());
    });
    BuildAllViews();
}

void ShopDialog::BuildAllViews() {
    QString defaultTab;
    int turn = 1;
    for (const ShopView::Shelf& shelf : ShopManager::GetMainView().ShelvesSorted()) {
        // A subscription that isn't on offer gets no tab at all.
        if (shelf.shelfName == ShopManager::ShopTabSubscription && !SubscriptionSignupFlow::IsOffered())
            continue;
        if (!shelf.shelf->has_tab_prefab()) {
            log.Error("No tab prefab for shelf ", shelf.shelfName, " found");
            continue;
        }
        // The counter is raised before use, so the first shelf gets 2. Shelves skipped above use
        // up no number.
        ShopShelfLayout* view = ShopShelfLayout::Create(shelf, *viewContainer_, *this, ++turn);
        if (!view) continue;
        // Hidden at first, as several views share one container and would otherwise lie on top of
        // each other.
        view->setVisible(false);
        TabButton* tab = tabs_->AddTab(ToQt(shelf.shelfName), ShopShelfLayout::NameOf(shelf), view,
                                       shelf.shelf->tab_prefab().path());
        if (!tab) continue;
        // A click on this tab starts the signup instead of showing the shelf.
        if (shelf.shelfName == ShopManager::ShopTabSubscription)
            tab->ClickOverrideHandler = [this](TabButton&) { BeginSubscriptionPrompt(); };
        if (shelf.shelfName == ShopManager::ShopTabSpecial) defaultTab = tab->TabName;
    }
    // Counted from the tabs that were really made, not from the shelves. With none, Init is left
    // out; with one, the bar is hidden, since there is nothing to switch to.
    const qsizetype shelves = tabs_->TabButtons().size();
    if (shelves > 0) tabs_->Init(defaultTab);
    tabs_->setVisible(shelves > 1);
}

void ShopDialog::OnEscapePressed() {
    if (!IsBusy()) Close();  // else the answer is still open
}

// Buys with resources. If gems are lacking, the player is led to the tab that sells them, provided
// it exists. The action is held through the final delay, which keeps a hasty second tap from
// buying again.
ScreenTask ShopDialog::BeginPurchase(const schema::ShopItem* item) {
    const Action action = BeginAction();
    if (!action) co_return;
    const ItemPurchase::Outcome outcome = co_await ItemPurchase::BuyWithResources(item);
    if (outcome == ItemPurchase::Outcome::Bought) {
        // The answer is set before restocking and the dialog stays open, so leaving later still
        // reports the purchase.
        SetAnswer({true});
        RestockActiveTab();
    }
    const QString gems = ToQt(ShopManager::ShopTabIap);  // the store may sell none
    if (outcome == ItemPurchase::Outcome::WantsGems &&
        std::ranges::count(tabs_->TabButtons(), gems, &TabButton::TabName) > 0)
        tabs_->SetTabActive(gems);
    co_await Delay(PauseAfterPurchase);
}

// The first free chest makes room for the one that comes every few hours.
void ShopDialog::RestockActiveTab() {
    const TabButton* tab = tabs_->ActiveTab();
    // Null without an active tab, or where its contents are no shelf layout; then nothing is
    // restocked.
    auto* layout = tab ? qobject_cast<ShopShelfLayout*>(tab->Contents) : nullptr;
    ShopView::Shelf stock;  // stays empty where everything is sold out
    // The view is fetched anew, since the purchase may have changed what is visible. A shelf no
    // longer in it leaves stock empty, which clears the layout.
    for (const ShopView::Shelf& shelf : ShopManager::GetMainView().allVisibleShelves)
        if (tab && ToQt(shelf.shelfName) == tab->TabName) stock = shelf;
    if (layout) layout->Restock(stock);
}

ScreenTask ShopDialog::BeginIAPPurchase(const schema::ShopItem* item) {
    const Action action = BeginAction();
    // The order counts: the store is not approached while another action runs, and a purchase that
    // fails or is cancelled leaves the answer as it was.
    if (!action || !co_await ItemPurchase::BuyWithIap(item, Checkout::CancelAlert::OnSystemLayer)) co_return;
    SetAnswer({true});
    if (!item->requirements().visible().empty()) Close();  // it may be on offer no longer
}

ScreenTask ShopDialog::BeginUpsell(const schema::ShopItem* item) {
    const Action action = BeginAction();
    // Each step waits for the one before: the signup begins after the check of the store has
    // passed, and the shop closes if the signup succeeds.
    if (action && co_await Checkout::CheckIAPNotLoaded(item->item_id()) &&
        co_await SubscriptionSignupFlow::Begin())
        Close();
}

ScreenTask ShopDialog::BeginSubscriptionPrompt() {
    const Action action = BeginAction();
    if (!action || !co_await Checkout::CheckIAPNotLoaded()) co_return;
    // Keeps the shop out of sight during the signup. If the player declines, it reappears when
    // this goes out of scope.
    const HiddenDialog hidden(*this);
    if (co_await SubscriptionSignupFlow::Begin()) CloseWith({true});
}

void ShopDialog::OnPromoCodeTapped() {
    Trace::LogOnce("Promo Code Tapped");
    TaskExtensions::WrapErrors(PromptForPromoCode());
}

// The entry dialog has already applied and celebrated the code, so a trace is what remains to do
// here. An empty optional means that the player left without a valid code.
QCoro::Task<> ShopDialog::PromptForPromoCode() {
    if (const std::optional<PromotionOffer> offer = co_await PromotionCodeEntryDialog::Display())
        Trace::Log("Promo Code Success " + offer->promoCode);
}

void ShopHUDButton::Render() {
    // Whether a rewarded video is available is passed in, as chests opened by an ad depend on it.
    // The flag is set before the base class renders, so that the base works with the new value.
    hasFreeChest_ = ChestCooldownUtils::AreAnyFreeOrAdChestsAvailable(*GameState::Player,
                                                                      SpawnRewardedVideo::IsAvailable());
    BaseHUDButton::Render();
}

}

#include "moc_shop_dialog.cpp"
