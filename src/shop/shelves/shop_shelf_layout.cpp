/*
 * Builds a shelf of the shop and fills it with item views. Create makes the layout and has it
 * stocked after a given number of frames, so shelves with different turns don't all build in the
 * same one; a shelf that becomes visible earlier is stocked at once. isStocked_ ensures that
 * whichever comes first does the work. A view renders once, then refreshes itself from the
 * player's state, and leaves the buying to the ShopFront.
 */
#include "shop/shelves/shop_shelf_layout.h"

#include <algorithm>

#include "commands/economy/purchase_shop_item_command.h"
#include "content/templates/entity_template.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"
#include "shop/store/checkout.h"
#include "ui/items/ui_utils.h"
#include "ui/texts/format.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.ShopShelfLayout");
static const QmlType<ShopItemViewBase> viewRegistered;
static const QmlType<ShopShelfLayout> registered;

// Null if the list has no resource. Otherwise the result points into the list, which must outlive
// it.
static const schema::Grant* FirstResource(const GrantList& grants) {
    const auto found = std::ranges::find(grants, schema::ResourceGrant, &schema::Grant::grant_type);
    return found == grants.end() ? nullptr : &*found;
}

// Tries the item's own name, then the product's, then that of the first resource with its amount.
// An id without a template falls through to the next step, down to "unknown_item".
static QString NameOf(const schema::ShopItem& item) {
    if (item.has_item_name()) return QLoc::alize(item.item_name());
    const std::int32_t productEtid = item.iap_entity_template_id();
    if (const schema::EntityTemplate* product = productEtid ? EntityTemplate::Get(productEtid) : nullptr)
        return ToQt(Loc::GetFriendlyName(*product));
    const schema::Grant* first = FirstResource(item.contents());
    const schema::EntityTemplate* resource = first ? EntityTemplate::Get(first->grant_subject_id()) : nullptr;
    return resource ? ToQt(Loc::Resource(*resource, first->grant_amount())) : QLoc::alize("unknown_item");
}

void ShopItemViewBase::Setup(const schema::ShopItem& item, ShopFront& front) {
    // Both are kept as pointers, so the item and the front must outlive the view.
    item_ = &item;
    front_ = &front;
    setObjectName(ToQt(item.item_id()));
    // A height of 0 leaves the one that the layout brings along.
    if (item.item_height() > 0) setHeight(item.item_height());
    // Must run before the refreshing starts, because Refresh relies on hasPrice_, which Render
    // sets.
    Render();
    KeepFresh([this] { Refresh(); }, 200ms);
}

// For a store product the goods are the product's grants, and the item's own contents are ignored.
const GrantList& ShopItemViewBase::Goods() const {
    const std::int32_t product = item_->iap_entity_template_id();
    return product ? Checkout::GrantsOf(product) : item_->contents();
}

void ShopItemViewBase::Render() {
    const schema::Grant* first = FirstResource(Goods());
    itemName_ = NameOf(*item_);
    // The item's description is used only without a store product. A product shows the amount of
    // its first resource even if a description is set.
    if (item_->has_item_desc() && !item_->iap_entity_template_id())
        itemDesc_ = QLoc::alize(item_->item_desc());
    else if (first && first->grant_amount() > 0) itemDesc_ = Format::Times(first->grant_amount());

    icon_ = ToQt(item_->presentation().icon().path());
    if (icon_.isEmpty() && first) icon_ = Reward::Of(*first).icon;
    // If both flags are set, best value wins.
    if (item_->is_best_value()) ribbon_ = QLoc::alize(schema::Shop, "shop_best_value");
    else if (item_->is_most_popular()) ribbon_ = QLoc::alize(schema::Shop, "shop_most_popular");
    RenderBonus();
    hasPrice_ = HasPrice();
}

void ShopItemViewBase::RenderBonus() {
    const auto text = [](std::string_view key, const char* name, std::int32_t number) {
        return QLoc::alize(schema::Shop, key, {{name, Format::Number(number).toStdString()}});
    };
    const std::int32_t percentage = item_->bonus_percentage(), multiplier = item_->value_multiplier();
    // Only one bonus shows, and the multiplier goes first: with a multiplier of 3 and a percentage
    // of 20 only the 3 appears.
    if (multiplier > 0) bonus_ = text("shop_bonus_value", "multiplier", multiplier);
    else if (percentage > 0) bonus_ = text("shop_bonus_percentage", "percentage", percentage);
}

// Asked in Render and kept in hasPrice_, so a missing price is logged once and not on each
// refresh.
bool ShopItemViewBase::HasPrice() const {
    if (const std::int32_t product = item_->iap_entity_template_id()) {
        if (ServiceLocator::IapManager->GetPurchaseableItem(product)) return true;
        log.Error("Failed to find an appropriate IAP sku ", product);
        return false;
    }
    // No error here: the chest tile sets the price of this item itself.
    if (item_->item_id() == PurchaseShopItemCommand::AdChestId) return false;
    if (!GetCost(*item_, *GameState::Player).empty()) return true;
    log.Error("Failed to find price for item ", item_->item_id());
    return false;
}

void ShopItemViewBase::Refresh() {
    price_ = {};
    if (!hasPrice_) return;
    if (const std::int32_t product = item_->iap_entity_template_id()) {
        price_ = Checkout::PriceOf(product);
        return;
    }
    const RequirementList costs = GetCost(*item_, *GameState::Player);
    const auto cost =
        std::ranges::find(costs, schema::ResourceRequirement, &schema::Requirement::requirement_type);
    // Costs that hold no resource, such as a lone timer, leave the price empty.
    if (cost != costs.end()) price_ = Price::Resource(cost->check_subject_id(), cost->check_amount());
}

void ShopItemViewBase::OnPurchaseClicked() {
    if (item_->iap_entity_template_id()) front_->OnBuyWithIap(*item_);
    else front_->OnBuyWithResources(*item_);
}

// Returns null if the shelf names no layout or the layout can't be created, so callers must check.
ShopShelfLayout* ShopShelfLayout::Create(const ShopView::Shelf& shelf, QQuickItem& parent, ShopFront& front,
                                         int turn) {
    if (!shelf.shelf->has_layout()) {
        log.Error("No layout prefab for shelf ", shelf.shelfName, " found");
        return nullptr;
    }
    auto* layout = ServiceLocator::AssetManager->CreateAsset<ShopShelfLayout>(shelf.shelf->layout());
    if (!layout) return nullptr;
    layout->setObjectName(ToQt(shelf.shelfName + "Shelf"));
    UIUtils::SetParent(*layout, parent, false);
    layout->items_ = shelf.items;
    layout->front_ = &front;
    // Comes after items_ and front_ are set: with a turn of 0 there is no frame to wait for before
    // Stock reads them.
    layout->StockInTurn(turn);
    return layout;
}

void ShopShelfLayout::itemChange(ItemChange change, const ItemChangeData& data) {
    ScreenItem::itemChange(change, data);
    // A shelf shown before its turn doesn't stay empty for the remaining frames. When its turn
    // comes, Stock finds it filled and returns.
    if (change == ItemVisibleHasChanged && data.boolValue && window()) Stock();
}

ScreenTask ShopShelfLayout::StockInTurn(int turn) {
    for (int frame = 0; frame < turn; ++frame) co_await NextFrame();
    Stock();
}

void ShopShelfLayout::Restock(const ShopView::Shelf& shelf) {
    // An unchanged list keeps its views, so they aren't rebuilt for nothing.
    if (shelf.items == items_) return;
    items_ = shelf.items;
    // A shelf not yet stocked only takes the new list, which its pending Stock will use. For a
    // stocked one the flag must be cleared here, or the Stock below would return at once.
    if (!std::exchange(isStocked_, false)) return;
    UIUtils::DestroyAllChildren(*layoutContainer_);
    Stock();
}

void ShopShelfLayout::Stock() {
    if (std::exchange(isStocked_, true)) return;
    // An item whose layout can't be created is left out, and the others still appear in their
    // order.
    for (const schema::ShopItem* item : items_)
        if (auto* view = ServiceLocator::AssetManager->CreateAsset<ShopItemViewBase>(item->item_layout())) {
            UIUtils::SetParent(*view, *layoutContainer_, false);
            view->Setup(*item, *front_);
        }
}

QString ShopShelfLayout::NameOf(const ShopView::Shelf& shelf) {
    return QLoc::alize(schema::Shop, "shop_tab_" + shelf.shelfName);
}

void ShopShelfLayout::SetHeading(QString heading) {
    heading_ = std::move(heading);
    emit changed();
}

}

#include "moc_shop_shelf_layout.cpp"
