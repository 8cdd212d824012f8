/*
 * Builds the current shelves of the shop into one container and starts the purchases their items
 * ask for. RefreshShop compares the shelves with those it last built, in shelves_, and leaves the
 * page alone while they match. Each purchase task needs an Action to go ahead and does nothing
 * without one.
 */
#include "shop/menu/shop_menu.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "schema/content/shop.pb.h"
#include "shop/shelves/item_purchase.h"
#include "shop/subscription/subscription_signup_flow.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

static const QmlType<ShopMenu> registered;

void ShopMenu::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] { RefreshShop(); });
}

// The items keep themselves fresh, so it builds anew only when one of them comes or goes.
void ShopMenu::RefreshShop() {
    std::vector<ShopView::Shelf> shelves = ShopManager::GetMainView().ShelvesSorted();
    // Filtered before the comparison, so a subscription that starts while the menu is open changes
    // the list and removes the shelf.
    if (GameState::Player->IsSubscriptionActive() || !SubscriptionSignupFlow::IsOffered())
        std::erase_if(shelves,
                      [](const auto& shelf) { return shelf.shelfName == ShopManager::ShopTabSubscription; });
    if (shelves == shelves_) return;

    const bool isOpening = shelves_.empty();  // later on, empty shelves would move the page under the finger
    shelves_ = std::move(shelves);
    UIUtils::DestroyAllChildren(*container_);
    // On opening, the shelves get 2, 4, 6 and so on as their last argument; any later rebuild
    // passes 0 for all.
    for (int turn = 0; const ShopView::Shelf& shelf : shelves_)
        if (ShopShelfLayout* layout =
                ShopShelfLayout::Create(shelf, *container_, *this, isOpening ? 2 * ++turn : 0);
            layout && !shelf.shelf->tab_prefab().path().empty())
            layout->SetHeading(ShopShelfLayout::NameOf(shelf));
}

ScreenTask ShopMenu::BuyWithResources(const schema::ShopItem* item) {
    const Action action = BeginAction();
    if (!action) co_return;
    co_await ItemPurchase::BuyWithResources(item);
    // The action lives until the coroutine ends, so it is held through this pause too, whether or
    // not the purchase succeeded.
    co_await Delay(PauseAfterPurchase);
}

ScreenTask ShopMenu::BuyWithIap(const schema::ShopItem* item) {
    if (const Action action = BeginAction())
        co_await ItemPurchase::BuyWithIap(item, Checkout::CancelAlert::None);
}

ScreenTask ShopMenu::Subscribe() {
    const Action action = BeginAction();
    if (action) co_await SubscriptionSignupFlow::Begin();
}

}

#include "moc_shop_menu.cpp"
