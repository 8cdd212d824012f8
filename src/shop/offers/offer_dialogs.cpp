/*
 * Runs the dialogs that sell a single product, with the common course of a sale in OfferDialog.
 * Each Show gathers its own content, then calls Offer to set the product and Describe to fill in
 * texts and items. That order matters, as the default GetGoods reads the product that Offer has
 * stored. BeginPurchase then goes through the virtual Purchase and GetGoods, which the piggy bank
 * replaces with its own.
 */
#include "shop/offers/offer_dialogs.h"

#include "analytics/adjust_manager.h"
#include "content/templates/components.h"
#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "shop/offers/offer_promo.h"
#include "shop/offers/piggy_bank_manager.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<OfferDialog> registered;
static const QmlType<GenericPackageDialog> packageRegistered;
static const QmlType<StarterBundlePromptDialog> starterBundleRegistered;
static const QmlType<LTOPromptDialog> limitedTimeOfferRegistered;
static const QmlType<PiggyBankPurchaseDialog> piggyBankRegistered;

constexpr int ItemSlots = 8;

static std::int32_t CountPurchases(std::int32_t productEtid) {
    return GameState::Player->GetCounterValue(SavedCounters::Purchased(EntityTemplate::Name(productEtid)));
}

void OfferDialog::Offer(std::int32_t productEtid, std::string location, Checkout::CancelAlert cancelAlert) {
    productEtid_ = productEtid;
    location_ = std::move(location);
    cancelAlert_ = cancelAlert;
    // The count is captured once, when Offer runs, and compared at each refresh: if it was 2 and
    // is now 3, the dialog closes with true. While a purchase is running here the check is
    // skipped, because BeginPurchase sets the answer and closes the dialog itself.
    KeepFresh(
        [this, before = CountPurchases(productEtid)] {
            price_ = Checkout::PriceOf(productEtid_);
            // An order that was put off has been paid: nobody should pay for it again.
            if (!IsBusy() && CountPurchases(productEtid_) != before) CloseWith(true);
        },
        500ms);
}

// Call it after Offer, and after setting whatever an overridden GetGoods reads, since the item
// list is made from the goods at this moment and isn't renewed by the refresh in Offer.
void OfferDialog::Describe(QString header, QString banner, QString details, QString heroIcon) {
    header_ = std::move(header);
    banner_ = std::move(banner);
    details_ = std::move(details);
    heroIcon_ = std::move(heroIcon);
    items_ = ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(ItemSlots, GetGoods());
}

// Escape does nothing during a purchase, so the dialog stays until its outcome is known.
void OfferDialog::OnEscapePressed() {
    if (!IsBusy()) Close();
}

QCoro::Task<bool> OfferDialog::Purchase() {
    co_return (co_await Checkout::BuyProduct(productEtid_, location_, cancelAlert_)).Successful;
}

ScreenTask OfferDialog::BeginPurchase() {
    const Action action = BeginAction();
    if (!action) co_return;
    // Taken before the wait, because GetGoods reads the player's present content, which may be
    // different once the purchase is through. The local copy also outlasts the closing of the
    // dialog.
    const GrantList goods = GetGoods();
    // A purchase that fails or is cancelled leaves the dialog open with no answer set, so the
    // player can try again.
    if (!co_await Purchase()) co_return;
    SetAnswer(true);
    Close();  // what flies up would lie behind it
    Checkout::CelebrateGrants(goods);
}

QCoro::Task<bool> GenericPackageDialog::Display(std::int32_t packageEtid) {
    return ShowDialog<GenericPackageDialog>("UI/Dialogs/GenericPackageDialog", packageEtid);
}

void GenericPackageDialog::Show(std::int32_t packageEtid) {
    const schema::IAPLocKeys& keys = ComponentsOf(*GameState::Player, packageEtid).iap().loc_keys();
    Offer(packageEtid, Stats::FamilyGenericPackageDialog);
    Describe(QLoc::alize(schema::Shop, keys.title()), {}, QLoc::alize(schema::Shop, keys.description()),
             ToQt(Icon::AssetOf(*GameState::Player, packageEtid)));
}

QCoro::Task<bool> StarterBundlePromptDialog::Display() {
    return ShowDialog<StarterBundlePromptDialog>("UI/Dialogs/StarterBundlePromptDialog");
}

void StarterBundlePromptDialog::Show() {
    if (const auto adjust = ServiceLocator::Adjust) adjust->LogEvent(AdjustEvent::see_offer);
    Offer(KnownETs::IapStarterBundle, Stats::FamilyStarterDialog, Checkout::CancelAlert::OnDialogLayer);
    Describe(QLoc::alize("starter_bundle_header"), QLoc::alize("starter_bundle_banner_top"),
             QLoc::alize("starter_bundle_banner_bottom"),
             ToQt(Icon::AssetOf(*GameState::Player, KnownETs::IapStarterBundle)));
}

QCoro::Task<bool> LTOPromptDialog::Display(std::int32_t offerEtid) {
    return ShowDialog<LTOPromptDialog>({.AssetName = "UI/Dialogs/LTOPromptDialog", .IsSystemDialog = true},
                                       offerEtid);
}

void LTOPromptDialog::Show(std::int32_t offerEtid) {
    const schema::LTOState* state = Offers::GetLTOState(offerEtid);
    // An offer without a state was never started and has no end to show. This leaves before the
    // view is counted, the sound is played or a product is set.
    if (!state) return Close();
    Stats::Count(StatsAction::lto_view, StatsProp::entity_template_name, EntityTemplate::Name(offerEtid));
    ServiceLocator::Sound->PlayClip("LTODialogPrompt");

    const schema::LimitedTimeOfferComponent& offer = ComponentsOf(*GameState::Player, offerEtid).lto();
    const auto text = [](const std::string& key) { return QLoc::alize(schema::IAPLocalizationSheet, key); };
    expiresOn_ = state->expires_on().seconds();
    // Two ids are in play: offerEtid names the offer and finds its state, while the product to be
    // paid for is the one its component refers to.
    Offer(offer.iap_entity_template_id(), Stats::FamilyLtoDialog);
    Describe(text(offer.title_key()), text(offer.discount_key()), text(offer.details_key()),
             ToQt(offer.hero_icon().path()));
}

bool PiggyBankPurchaseDialog::ShouldShow() {
    // CanPurchase has to come first: it is false for a player without a bank, which keeps the
    // state from being read for them.
    return ServiceLocator::PiggyBank->CanPurchase() &&
           GameTime::Now() >=
               ToDateTime(PiggyBank::GetState(*GameState::Player)->next_purchase_reminder_at());
}

QCoro::Task<bool> PiggyBankPurchaseDialog::Display() {
    return ShowDialog<PiggyBankPurchaseDialog>("UI/Dialogs/PiggyBankPurchaseDialog");
}

void PiggyBankPurchaseDialog::Show() {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(*GameState::Player);
    if (!bank) return Close();
    // Showing the dialog resets the reminder, whether or not the player buys. The task isn't
    // awaited, so the dialog fills in without waiting for it.
    TaskExtensions::WrapErrors(ServiceLocator::PiggyBank->ResetPurchaseReminder());
    // Must be set before Describe, which calls GetGoods and thereby reads amount_.
    amount_ = PiggyBank::GetState(*GameState::Player)->amount();
    purchaseAmount_ = bank->purchase_amount();
    fillAmount_ = bank->fill_amount();
    canPurchase_ = ServiceLocator::PiggyBank->CanPurchase();

    // Full is tested first, as a full bank would usually be ready as well. With a purchase amount
    // of 100 and a fill amount of 300, 300 gives the full text, 150 the ready one and 50 the
    // saving one. A bank that isn't full also gets the saving text when the store doesn't sell its
    // product.
    const char* progress = ServiceLocator::PiggyBank->IsFull() ? "piggy_bank_full"
                           : canPurchase_                      ? "piggy_bank_ready"
                                                               : "piggy_bank_saving";
    Offer(bank->iap_etid(), Stats::FamilyPiggyBank);
    Describe(QLoc::alize(schema::Shop, "piggy_bank_header"), {},
             QLoc::alize(schema::Shop, progress, {{"amount", Format::Number(purchaseAmount_).toStdString()}}),
             ToQt(Icon::AssetOf(*GameState::Player, bank->iap_etid())));
}

// Goes through the manager, which refuses a second purchase while one is running and passes the
// savings on as the goods. The location given to Offer isn't used on this path, but its price and
// purchase count still are.
QCoro::Task<bool> PiggyBankPurchaseDialog::Purchase() { return ServiceLocator::PiggyBank->Purchase(); }

// Uses the amount from when the dialog opened, so the items shown and the celebration agree even
// if the bank changes in between.
GrantList PiggyBankPurchaseDialog::GetGoods() const {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(*GameState::Player);
    return bank ? MakeResourceGrants(bank->resource_etid(), amount_) : GrantList();
}

}

#include "moc_offer_dialogs.cpp"
