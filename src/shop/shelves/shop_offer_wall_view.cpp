/*
 * Shows the reward for signing up with the offer wall, and runs the sign-up when the tile is
 * clicked.
 */
#include "shop/shelves/shop_offer_wall_view.h"

#include "ads/offer_wall/offer_wall_sign_up.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "schema/content/global_tuning.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<ShopOfferWallView> registered;

void ShopOfferWallView::Render() {
    const schema::Grant& grant = GameState::Player->Tuning().offerwall_sign_up_shop_reward();
    rewardIcon_ = Reward::Of(grant).icon;
    rewardLabel_ = Format::Times(grant.grant_amount());
}

ScreenTask ShopOfferWallView::SignUp() {
    // Held until the coroutine ends, so a click that gets no action returns without starting a
    // second sign-up.
    const Action action = BeginAction();
    if (!action) co_return;
    co_await OfferWallSignUpFlow("shop");
    // Asks the feature again instead of assuming success, so the tile stays if the feature is
    // still unlocked.
    setVisible(Feature::IsUnlocked(KnownETs::FeatureOfferWall));
}

}

#include "moc_shop_offer_wall_view.cpp"
