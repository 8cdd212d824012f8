/*
 * Chooses which limited-time offer to start and which catalog item to advertise, and feeds the HUD
 * buttons for offers and the piggy bank. An offer's progress lies in the player's record under the
 * offer's id, while the catalog item points to that offer through one of its visibility
 * requirements. The lookups in Offers join the two. The buttons keep no offer of their own but ask
 * again whenever they are shown, rendered or clicked.
 */
#include "shop/offers/offer_promo.h"

#include <algorithm>

#include "commands/economy/offer_commands.h"
#include "commands/rules/feature.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/limited_time_offers.h"
#include "player/features/piggy_bank.h"
#include "player/player.h"
#include "player/record_values.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/store/iap_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<OfferPromo> registered;
static const QmlType<PiggyBankHUDButton> piggyBankRegistered;

namespace {

constexpr std::chrono::seconds LtoOfferCooldown(2);

// Hands out a reference, so that iterators from separate calls belong to the same list;
// GetShopItemFromLTOEtid relies on this when it compares with end().
const auto& CatalogItems() {
    return ComponentsOf(*GameState::Player, KnownETs::ShopCatalogLTO).shop_catalog().contents();
}

// The link from item to offer is the subject of the first visibility requirement of type
// IsLtoOffered. An item without one yields 0.
std::int32_t OfferOf(const schema::ShopItem& item) {
    const auto& visible = item.requirements().visible();
    const auto offered =
        std::ranges::find(visible, schema::IsLtoOffered, &schema::Requirement::requirement_type);
    return offered == visible.end() ? 0 : offered->check_subject_id();
}

bool IsSold(std::int32_t productEtid) { return ServiceLocator::IapManager->IsSold(productEtid); }

// A running offer blocks others until it expires. A completed one blocks them only for the
// cooldown, whatever its expiry: completed at 12:00:00, it still does at 12:00:02 but not after.
// An offer whose product is no longer on sale never blocks, or a retired one could hold up the
// rest.
bool HoldsBackOthers(const schema::LTOState& state, DateTime now) {
    const auto& offer = ComponentsOf(*GameState::Player, state.entity_template_id()).lto();
    if (!Offers::IsOnSale(offer.iap_entity_template_id())) return false;
    return state.current_is_completed() ? ToDateTime(state.last_completed_on()) + LtoOfferCooldown >= now
                                        : ToDateTime(state.expires_on()) >= now;
}

// New offers go by their priority, those that ran before by how long ago they ended.
bool Replaces(const schema::EntityTemplate& candidate, const schema::EntityTemplate& choice) {
    const schema::LTOState* state = Offers::GetLTOState(candidate.entity_template_id());
    if (!state)
        return choice.components().lto().offer_priority() < candidate.components().lto().offer_priority();
    // A candidate that ran before never replaces a new offer, for which chosen is null. Between
    // two that ran before, one that expired three days ago replaces one that expired yesterday.
    const schema::LTOState* chosen = Offers::GetLTOState(choice.entity_template_id());
    return chosen && ToDateTime(state->expires_on()) < ToDateTime(chosen->expires_on());
}

}

QCoro::Task<> Offers::ActivateLTOIfRequired() {
    if (!Feature::IsUnlocked(KnownETs::OfferPromoFeature)) co_return;
    co_await ServiceLocator::IapManager->CompletionPromise();  // until then, everything seems to be sold
    const Player& player = *GameState::Player;
    // Read after the wait, which may have taken a while, so that expiry and cooldown are judged by
    // the current time.
    const DateTime now = GameTime::Now();
    for (const auto& [etid, state] : player.Record().lto_state())
        if (HoldsBackOthers(state, now)) co_return;

    // One pass keeps the best offer so far. Replaces is asked only about offers that may start now
    // and whose product is on sale, and on a tie the earlier one stays.
    const schema::EntityTemplate* choice = nullptr;
    for (const schema::EntityTemplate* offer : player.GetEntityTemplatesByTag(schema::LTO))
        if (CanOffer(*offer, player, now) && IsOnSale(offer->components().lto().iap_entity_template_id()) &&
            (!choice || Replaces(*offer, *choice)))
            choice = offer;
    if (choice) co_await PlayerCommand::Enqueue(StartLTOCommand::Create(choice->entity_template_id()));
}

bool Offers::IsOnSale(std::int32_t productEtid) {
    return IsSold(productEtid) &&
           std::ranges::count(CatalogItems(), productEtid, &schema::ShopItem::iap_entity_template_id) > 0;
}

const schema::ShopItem* Offers::GetOfferToSurface() {
    if (!Feature::IsUnlocked(KnownETs::OfferPromoFeature)) return nullptr;
    // The lowest rank wins: earliest end first, then highest priority, which is negated for that
    // reason. An item ending at 10:00 beats one ending at 11:00 whatever their priorities. Items
    // without a state count as ending last, and among them priority 5 (-5) beats priority 1 (-1).
    const auto rank = [](const schema::ShopItem& item) {
        const schema::LTOState* state = GetLTOStateFromShopItem(item);
        return std::pair(state ? ToDateTime(state->expires_on()) : DateTime{TimeSpan::max()},
                         -item.priority());
    };
    const schema::ShopItem* choice = nullptr;
    for (const schema::ShopItem& item : CatalogItems())
        if (RequirementManager::CheckVisibility(GetRequirements(item), *GameState::Player, GameTime::Now()) &&
            IsSold(item.iap_entity_template_id()) && (!choice || rank(item) < rank(*choice)))
            choice = &item;
    return choice;
}

const schema::LTOState* Offers::GetLTOState(std::int32_t offerEtid) {
    const auto& states = GameState::Player->Record().lto_state();
    const auto found = states.find(offerEtid);
    return found == states.end() ? nullptr : &found->second;
}

const schema::LTOState* Offers::GetLTOStateFromShopItem(const schema::ShopItem& item) {
    return GetLTOState(OfferOf(item));
}

const schema::ShopItem* Offers::GetShopItemFromLTOEtid(std::int32_t offerEtid) {
    const auto found = std::ranges::find(CatalogItems(), offerEtid, OfferOf);
    return found == CatalogItems().end() ? nullptr : &*found;
}

// Opens the dialog that the item's details_popup names, without waiting for its answer. A
// limited-time prompt also needs the offer to have a state; in the remaining cases nothing opens.
void OfferPromo::TriggerShopItemAction(const schema::ShopItem& item) {
    const schema::LTOState* state = Offers::GetLTOStateFromShopItem(item);
    if (item.details_popup() == schema::GenericPackage)
        TaskExtensions::WrapErrors(GenericPackageDialog::Display(item.iap_entity_template_id()));
    else if (item.details_popup() == schema::StarterBundle)
        TaskExtensions::WrapErrors(StarterBundlePromptDialog::Display());
    else if (item.details_popup() == schema::LTOPrompt && state)
        TaskExtensions::WrapErrors(LTOPromptDialog::Display(state->entity_template_id()));
}

void OfferPromo::Render() {
    // With no offer to surface, the fields keep their last values and only the base class renders.
    if (const schema::ShopItem* item = Offers::GetOfferToSurface()) {
        const schema::LTOState* state = Offers::GetLTOStateFromShopItem(*item);
        promoText_ = QLoc::alize(schema::Shop, "shop_off_percentage",
                                 {{"percentage", Format::Number(item->bonus_percentage()).toStdString()}});
        icon_ = ToQt(item->presentation().icon().path());
        expiresOn_ = state ? state->expires_on().seconds() : 0;
    }
    BaseHUDButton::Render();
}

void OfferPromo::OnClick() {
    // Looks the offer up anew, so a click opens the one that is current now, even if the badge was
    // last rendered for another.
    if (const schema::ShopItem* item = Offers::GetOfferToSurface()) TriggerShopItemAction(*item);
}

bool PiggyBankHUDButton::CanShow() const {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(*GameState::Player);
    // The button needs only a bank whose product is sold, not enough savings to buy it, so the
    // player can watch the amount grow.
    return bank && IsSold(bank->iap_etid());
}

void PiggyBankHUDButton::Render() {
    // Without a saved state the default one stands in, and the amount shown is 0.
    amount_ = PiggyBank::GetState(*GameState::Player).value_or(schema::PiggyBankState()).amount();
    isReminding_ = PiggyBankPurchaseDialog::ShouldShow();
    BaseHUDButton::Render();
}

void PiggyBankHUDButton::OnClicked() { TaskExtensions::WrapErrors(PiggyBankPurchaseDialog::Display()); }

}

#include "moc_offer_promo.cpp"
