/*
 * Picks the store manager by the settings and keeps what the stores share: the catalog, the
 * listings by template id and the two promises. A derived manager fills the catalog through
 * AddToCatalog, may overwrite listings with the store's prices, and then calls CompleteLoading.
 * The catalog holds plain pointers, so the templates must outlive the manager's use of them.
 */
#include "shop/store/iap_manager.h"

#include <QString>
#include <algorithm>
#include <stdexcept>

#include "ads/mediation/conversion_events.h"
#include "content/templates/components.h"
#include "content/templates/entity_template.h"
#include "player/player.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "shop/store/editor_iap_manager.h"
#include "shop/store/native_iap_manager.h"

namespace Zedoza::Game {

// Pennies to dollars: 499 gives 4.99.
static double ListDollars(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).iap().msrp_pennies() / 100.0;
}

template <class Manager>
static std::shared_ptr<IIAPManager> Make() {
    return std::make_shared<Manager>();
}

std::shared_ptr<IIAPManager> IIAPManager::Create() {
    struct Store {
        std::string_view name;
        // A function instead of an object, so that only the chosen store is constructed.
        std::shared_ptr<IIAPManager> (*make)();
        bool isForDevelopers = false;
    };
    constexpr Store Stores[]{{"GooglePlay", Make<AndroidIAPManager>},
                             {"AppleAppStore", Make<IOSIAPManager>},
                             {"Editor", Make<EditorIAPManager>, true}};  // gives everything away

    const std::string& name = Settings::Current().store;
    const auto store = std::ranges::find(Stores, name, &Store::name);
    // A developers' store counts as unknown in a release build, and both cases throw rather than
    // fall back to another store.
    if (store == std::end(Stores) || (store->isForDevelopers && GameConstants::IsReleaseBuild))
        throw std::invalid_argument("This build knows no store named \"" + name + "\"");
    return store->make();
}

// Null if this platform's catalog lacks the template.
const schema::EntityTemplate* IIAPManager::GetPurchaseableItem(std::int32_t etid) const {
    const auto found = std::ranges::find(loadedCatalog_, etid, &schema::EntityTemplate::entity_template_id);
    return found == loadedCatalog_.end() ? nullptr : *found;
}

std::vector<const schema::EntityTemplate*> IIAPManager::GetPurchaseableSubscriptions(
    std::string_view groupId) const {
    // A copy, so the filter leaves loadedCatalog_ whole and the plans stay in catalog order.
    std::vector<const schema::EntityTemplate*> plans = loadedCatalog_;
    std::erase_if(plans,
                  [&](const auto* et) { return et->components().iap().subscription_group_id() != groupId; });
    return plans;
}

void IIAPManager::ConfirmMembership() {
    if (GameState::Player->IsSubscriptionActive()) membershipPromise_.SetResult();
}

StoreListing IIAPManager::GetListing(std::int32_t etid) const {
    const auto found = listings_.find(etid);
    if (found == listings_.end()) return {};
    // A copy, since the trial is struck out only in the answer to this player; the stored listing
    // keeps its value.
    StoreListing listing = found->second;
    if (!GameState::Player->Record().subscriptions().inactive_subscriptions().empty())
        listing.nativePromotionDuration = 0;
    return listing;
}

void IIAPManager::AddToCatalog(const schema::EntityTemplate& product) {
    const std::int32_t etid = product.entity_template_id();
    loadedCatalog_.push_back(&product);
    listings_[etid] = DoDefaultAssignment(product.components().iap(), EntityTemplate::Name(etid));
}

void IIAPManager::CompleteLoading() {
    Stats::Count(StatsAction::iap_catalog_loaded);
    // Set before the promise is kept: whoever resumes on it may ask HasCompletedLoading at once
    // and must get true.
    isLoadComplete_ = true;
    initPromise_.SetResult(true);
}

StatsProps IIAPManager::DescribePurchase(std::int32_t etid, const std::string& location) const {
    StatsProps props{{StatsProp::entity_template_name, EntityTemplate::Name(etid)},
                     {StatsProp::trigger, location},
                     {StatsProp::msrp, ListDollars(etid)}};
    if (const StoreListing listing = GetListing(etid); listing.nativeDuration > 0) {
        props[StatsProp::duration_days] = listing.nativeDuration;
        props[StatsProp::trial_duration_days] = listing.nativePromotionDuration;
    }
    return props;
}

void IIAPManager::TrackConversion(std::int32_t etid) {
    ConversionEvents::TrackPurchase(EntityTemplate::Name(etid), ListDollars(etid));
}

}
