/*
 * Turns failed requirements into an offer of gems. Shortfall works out how many are lacking,
 * GetSufficientPremiumPackage searches the catalog for the cheapest package that covers them, and
 * DisplayOutOfPremium opens that package's dialog or, failing that, an alert.
 */
#include "shop/offers/out_of_premium.h"

#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/store/iap_manager.h"
#include "ui/dialogs/alert_dialog.h"

namespace Zedoza::Game::OutOfPremium {

std::int32_t Shortfall(const Player& player, std::span<const schema::Requirement> failed) {
    const std::int32_t owned = player.GetCash(GameTime::Now());
    // Starts at the lowest value, so a list without a gem requirement stays far below zero and
    // finds no package later. Requirements aren't added up: with 30 gems owned, needs of 50 and 80
    // lack 20 and 50, and the result is 50.
    std::int32_t shortfall = std::numeric_limits<std::int32_t>::min();
    for (const schema::Requirement& requirement : failed)
        if (requirement.requirement_type() == schema::ResourceRequirement &&
            requirement.check_subject_id() == KnownETs::PremiumCurrency)
            shortfall = std::max(shortfall, requirement.check_amount() - owned);
    return shortfall;
}

std::int32_t GetSufficientPremiumPackage(const Player& player, std::int32_t additionalPremiumRequired) {
    // A negative amount means that gems aren't what is missing. Zero passes, and any gem grant of
    // zero or more then suffices.
    if (additionalPremiumRequired < 0) return EntityTemplate::NULL_ETID;
    const schema::EntityTemplate* catalog = player.GetEntityTemplateById(KnownETs::PremiumCurrencyCatalog);
    if (!catalog) return EntityTemplate::NULL_ETID;

    // A single grant must cover the whole amount; two grants of 50 in one package don't suffice
    // for 100.
    const auto suffices = [&](const schema::Grant& grant) {
        return grant.grant_type() == schema::ResourceGrant &&
               grant.grant_subject_id() == KnownETs::PremiumCurrency &&
               grant.grant_amount() >= additionalPremiumRequired;
    };
    const auto store = ServiceLocator::IapManager;
    std::int32_t cheapest = EntityTemplate::NULL_ETID;
    std::optional<std::int32_t> lowestPennies;
    for (const schema::ShopItem& item : catalog->components().shop_catalog().contents()) {
        if (!item.iap_entity_template_id()) continue;  // not sold for money
        const schema::EntityTemplate* package = player.GetEntityTemplateById(item.iap_entity_template_id());
        // Without a store manager the check for sale is skipped, and the catalog alone decides.
        if (!package || (store && !store->IsSold(item.iap_entity_template_id()))) continue;
        const schema::IAPComponent& iap = package->components().iap();
        if (!std::any_of(iap.grants().begin(), iap.grants().end(), suffices)) continue;
        // The optional lets the first suitable package in at any price. After that only a strictly
        // lower price wins: of two at 499, the earlier in the catalog stays.
        if (lowestPennies && iap.msrp_pennies() >= *lowestPennies) continue;
        cheapest = item.iap_entity_template_id();
        lowestPennies = iap.msrp_pennies();
    }
    return cheapest;
}

QCoro::Task<bool> DisplayOutOfPremium(std::int32_t additionalPremiumRequired) {
    const std::int32_t package = GetSufficientPremiumPackage(*GameState::Player, additionalPremiumRequired);
    if (package == EntityTemplate::NULL_ETID)
        co_return co_await AlertDialog::Display(Loc::alize("oor_header"), Loc::alize("oor_body"),
                                                Loc::alize("oor_button"), true);
    // The dialog isn't awaited, so false says nothing about whether the package gets bought.
    TaskExtensions::WrapErrors(GenericPackageDialog::Display(package));
    co_return false;
}

QCoro::Task<bool> DisplayOutOfPremium(const std::vector<schema::Requirement>& failed) {
    // This overload is no coroutine: it reads the list before it returns, so the list needn't
    // outlive the call.
    return DisplayOutOfPremium(Shortfall(*GameState::Player, failed));
}

}
