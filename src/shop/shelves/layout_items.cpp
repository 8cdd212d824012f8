/*
 * Fills the shop's tiles, one class for each kind of goods, on top of the common fields from
 * ShopItemViewBase. Render writes what stays the same, and Refresh later updates prices, timers
 * and visibility. Where an override calls the base, it does so before writing its own values,
 * because the base sets the name and bonus in Render and clears the price in Refresh. The
 * subscription tile doesn't call the base's Render at all.
 */
#include "shop/shelves/layout_items.h"

#include <QRandomGenerator>
#include <algorithm>

#include "commands/economy/purchase_shop_item_command.h"
#include "commands/rules/feature.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/purchase_state.pb.h"
#include "shop/offers/offer_promo.h"
#include "shop/shelves/chest_info_dialog.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.BaseLayoutItem");
static const QmlType<BundleLayoutItem> bundleRegistered;
static const QmlType<ChestLayoutItem> chestRegistered;
static const QmlType<GemsLayoutItem> gemsRegistered;
static const QmlType<GearsLayoutItem> gearsRegistered;
static const QmlType<SubscriptionLayoutItem> subscriptionRegistered;

constexpr int BundleSlots = 4;
constexpr int SubscriptionBanners = 3;
constexpr int AutoMergeBanner = 1;  // which promises it
constexpr auto LongestClock = 72h;

static QString Counted(std::string_view key, std::int64_t count) {
    return QLoc::alize(schema::Shop, key, {{"count", Format::Number(count).toStdString()}});
}

static bool IsAdChest(const schema::ShopItem& item) {
    return item.item_id() == PurchaseShopItemCommand::AdChestId;
}

// With an error line where it isn't.
static bool IsStoreProduct(const schema::ShopItem& item) {
    const std::int32_t etid = item.iap_entity_template_id();
    // The test for zero comes first, so components are looked up only for an id that is set.
    if (etid != 0 && ComponentsOf(*GameState::Player, etid).has_iap()) return true;
    log.Error(etid == 0 ? "Shop item does not have an iap id set." : "Entity template has no IAP component.");
    return false;
}

void BundleLayoutItem::Render() {
    // Without a product even the base's Render is skipped, so the tile gets no name, icon or
    // price.
    if (!IsStoreProduct(*item_)) return;
    ShopItemViewBase::Render();
    const std::int32_t etid = item_->iap_entity_template_id();
    const schema::IAPComponent& product = ComponentsOf(*GameState::Player, etid).iap();
    // Replaces the name from the base. A product without keys of its own uses the item's id as the
    // key.
    itemName_ =
        QLoc::alize(schema::Shop, product.has_loc_keys() ? product.loc_keys().title() : item_->item_id());
    // Replaces the bonus text from the base. With a percentage of 30 and a multiplier of 2, the
    // base writes the multiplier and this line turns it into 30 off; with a percentage of 0 the
    // multiplier's text stays.
    if (const std::int32_t percentage = item_->bonus_percentage(); percentage > 0)
        bonus_ = QLoc::alize(schema::Shop, "shop_off_percentage",
                             {{"percentage", Format::Number(percentage).toStdString()}});
    items_ = ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(BundleSlots, Goods());
    // Without a matching offer expiresOn_ isn't written, and its 0 stands for no end.
    if (const schema::LTOState* offer = GameState::Player->TryGetLtoStateMatchingIAPEtid(etid))
        expiresOn_ = offer->expires_on().seconds();
}

// Bought in its own dialog, it must leave the shelf beneath. One that has only expired stays, and says so.
void BundleLayoutItem::Refresh() {
    ShopItemViewBase::Refresh();
    const Player& player = *GameState::Player;
    const schema::LTOState* offer = player.TryGetLtoStateMatchingIAPEtid(item_->iap_entity_template_id());
    // An offer that isn't completed keeps the tile visible without asking the requirements. With a
    // completed offer, or none, the requirements alone decide.
    setVisible((offer && !offer->current_is_completed()) ||
               RequirementManager::CheckVisibility(GetRequirements(*item_), player, GameTime::Now()));
}

void BundleLayoutItem::OnClickFrame() { OfferPromo::TriggerShopItemAction(*item_); }

void ChestLayoutItem::Render() {
    ShopItemViewBase::Render();
    const schema::ChestComponent* chest = ChestInfoDialog::GetChest(*item_);
    if (!chest) return;
    itemName_ = ChestInfoDialog::GetChestName(*item_);
    // The ad chest shows only its name, without a card count or guarantee.
    if (IsAdChest(*item_)) return;

    cardsText_ = Counted("card_count", chest->cards_amt());
    const auto guarantees = ChestInfoDialog::GetGuarantees(*chest);
    if (guarantees.empty()) return;
    // The last guarantee is the rarest. From Rare 3 and Epic 1 the tile shows Epic, with the key
    // "epic_count" and the number 1. The check for an empty list has to come first, as back()
    // needs an element.
    const auto& [rarity, count] = guarantees.back();
    guaranteedRarity_ = rarity;
    guaranteedText_ = Counted(rarity.toLower().toStdString() + "_count", count);
}

void ChestLayoutItem::Refresh() {
    // Has to come first: it resets price_, which the two timer methods then fill or leave as the
    // base set it.
    ShopItemViewBase::Refresh();
    if (IsAdChest(*item_)) UpdateAdChestTimer();
    else UpdateTimestampChest();
}

void ChestLayoutItem::UpdateAdChestTimer() {
    using enum ChestCooldownUtils::ChestState;
    const auto state = ChestCooldownUtils::GetAdChestState(*GameState::Player);
    timerText_ = state == OnCooldown
                     ? Format::Clock(ChestCooldownUtils::GetAdChestCooldownTime(*GameState::Player))
                     : "";
    // The base gives the ad chest no price, so it is set here. On cooldown it stays empty and only
    // the clock shows.
    if (state != OnCooldown) price_ = state == W2EAvailable ? Price::Video() : Price::Free();
}

void ChestLayoutItem::UpdateTimestampChest() {
    const auto& costs = item_->requirements().cost();
    const auto timer =
        std::ranges::find(costs, schema::TimestampRequirement, &schema::Requirement::requirement_type);
    // A chest without a timer keeps the price from the base and gets no timer text.
    if (timer == costs.end()) return;

    // The saved time plus the wait, minus now. Saved at 10:00 with an amount of 14400 seconds, at
    // 12:00 it leaves two hours, shown as a clock.
    const TimeSpan left = GameState::Player->GetTimestamp(timer->check_subject()) +
                          std::chrono::seconds(timer->check_amount()) - GameTime::Now();
    // Beyond 72 hours the time is given in days, rounded up: 73 hours read as 4 days, while
    // exactly 72 still show as a clock. As long as time is left, the base's price stays, so a
    // chest that also costs a resource shows both.
    if (left > LongestClock) {
        timerText_ = Counted("chest_days", std::chrono::ceil<std::chrono::days>(left).count());
    } else if (left > 0s) {
        timerText_ = Format::Clock(left);
    } else {
        timerText_ = QLoc::alize(schema::Shop, "chest_claim_now");
        // Once the wait is over, this replaces a resource price that the base may have set.
        price_ = Price::Free();
    }
}

void ChestLayoutItem::ShowChestInfoDialog() { TaskExtensions::WrapErrors(ChestInfoDialog::Display(item_)); }

void GemsLayoutItem::Render() {
    if (!IsStoreProduct(*item_)) return;
    ShopItemViewBase::Render();
    // Goods()[0] may be read only after this check. On either error the name from the base stays.
    if (Goods().empty()) log.Error("IAP has no grants.");
    else if (Goods()[0].grant_type() != schema::ResourceGrant)
        log.Error("Expecting a resource grant for a gems iap item.");
    else itemName_ = Counted("gem_count", Goods()[0].grant_amount());
}

void GearsLayoutItem::Render() {
    ShopItemViewBase::Render();
    const bool isResource = !Goods().empty() && Goods()[0].grant_type() == schema::ResourceGrant;
    if (!isResource)
        log.Error(Goods().empty() ? "Shop item doesn't contain any grants"
                                  : "Shop items grant is not a resource");
    // Unlike the gems tile, this one always replaces the base's name, with a count of 0 if the
    // first grant isn't a resource.
    itemName_ = Counted("hammer_count", isResource ? Goods()[0].grant_amount() : 0);
}

void SubscriptionLayoutItem::Render() {
    // bounded(3) gives 0 to 2, so the number is 1 to 3. It is drawn in Render, not in Refresh, so
    // the banner doesn't change while the tile is shown.
    const int number = 1 + QRandomGenerator::global()->bounded(SubscriptionBanners);
    const std::string banner = Text("subscription_banner_", number);
    bannerTextTop_ = QLoc::alize(schema::Shop, banner + "_top");
    // For a player who already has the feature, only the bottom line of banner 1 changes; the top
    // line stays.
    bannerTextBottom_ = number == AutoMergeBanner && Feature::IsUnlocked(KnownETs::AutoAutoMerge)
                            ? QLoc::alize(schema::IAPLocalizationSheet, "sub_boosters_merging")
                            : QLoc::alize(schema::Shop, banner + "_bottom");
}

}

#include "moc_layout_items.cpp"
