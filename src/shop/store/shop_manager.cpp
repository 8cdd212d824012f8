/*
 * Filters the shop's content down to what the local player can see, use and buy, and turns a
 * promotion code into grants. Views are worked out afresh from GameState::Player and the game
 * clock, so a player must be loaded first. A code passes through fixed steps: the player's own
 * record, the service's check, the parsing of its text, and then, if asked for, the command that
 * grants the goods. The service hears of the claim last.
 */
#include "shop/store/shop_manager.h"

#include <algorithm>
#include <sstream>

#include "commands/economy/purchase_commands.h"
#include "commands/pipeline/command_result.h"
#include "common/texts/parse.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/features/shop_contents.h"
#include "player/player.h"
#include "player/rules/card_needs.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"
#include "shop/store/fulfilment.h"
#include "shop/store/iap_manager.h"

namespace Zedoza::Game {

using namespace Services::PromoCodes;

static const Logger log("Zedoza.Game.ShopManager");

namespace {

bool IsVisible(const auto& shelfOrItem) {
    return static_cast<bool>(RequirementManager::CheckVisibility(GetRequirements(shelfOrItem),
                                                                 *GameState::Player, GameTime::Now()));
}

// Cards leave the shelf once there are enough of them. What is sold for money is no card.
bool IsOfUse(const schema::ShopItem& item) {
    // One useful grant keeps the whole item: a bundle of two cards stays while either is still
    // needed.
    return item.contents().empty() || std::ranges::any_of(item.contents(), [](const schema::Grant& grant) {
               return Game::IsOfUse(grant, *GameState::Player);
           });
}

bool IsSold(const schema::ShopItem& item) {
    const std::int32_t product = item.iap_entity_template_id();
    // Product id 0 means the item isn't bought through the platform's store, so it stays. It also
    // stays when there is no IAP manager to ask.
    return !product || !ServiceLocator::IapManager || ServiceLocator::IapManager->IsSold(product);
}

// "e_coins, 100", and whatever follows a further comma.
std::optional<GrantList> ParseReward(std::string_view line) {
    // For "e_coins, 100, x" the name is "e_coins", rest is " 100, x" and quantity is " 100", its
    // leading space included. Without a comma the name is the whole line and the quantity is
    // empty.
    const auto comma = line.find(',');
    const std::string_view name = line.substr(0, comma);
    const std::string_view rest = comma == line.npos ? "" : line.substr(comma + 1);
    const std::string_view quantity = rest.substr(0, rest.find(','));

    const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateByNameThisIsExpensive(name);
    const bool isResource = et && et->components().has_resource() && !EntityTemplate::Abstract(*et);
    const auto amount = ParseInteger<std::int32_t>(quantity);
    // An empty optional compares less than any number, so this one test turns down unparsable,
    // zero and negative amounts alike.
    if (isResource && amount > 0) return MakeResourceGrants(et->entity_template_id(), *amount);
    if (isResource) log.Error("Failed to parse contents correctly, bad qty ", quantity);
    else log.Error("Failed to parse contents correctly, bad et ", name);
    return {};
}

// Nobody waits for this: the player has the goods.
QCoro::Task<> Claim(std::shared_ptr<IPromoCodeService> service, PendingPromotion promotion) {
    co_await service->ClaimPromotion(std::move(promotion));
}

// One bad line refuses them all.
bool ReadContents(const std::string& contents, PromotionOffer& offer) {
    // Grants are gathered aside and reach the offer only after the last line has passed. Text with
    // no lines, or only blank ones, is accepted and gives no grants.
    GrantList grants;
    std::istringstream lines(contents);
    for (std::string untrimmed; std::getline(lines, untrimmed);) {
        const std::string_view line = Trim(untrimmed);
        if (line.empty()) continue;
        if (line == "GRATIS") offer.isGratisAccount = true;
        else if (const auto reward = ParseReward(line)) grants.MergeFrom(*reward);
        else return false;
    }
    offer.resourceGrants = std::move(grants);
    return true;
}

}

std::vector<ShopView::Shelf> ShopView::ShelvesSorted() const {
    // Sorts a copy, so allVisibleShelves keeps its order by name. The sort isn't stable: shelves
    // of equal priority may come out in any order.
    std::vector<Shelf> sorted = allVisibleShelves;
    std::ranges::sort(sorted, std::greater(), [](const Shelf& entry) { return entry.shelf->priority(); });
    return sorted;
}

ShopView ShopManager::GetView(std::int32_t shopEtid) {
    ShopView view;
    for (auto& [name, shelf, items] : FetchAll(*GameState::Player, shopEtid, GameTime::Now())) {
        // Items are filtered before the shelf is judged, because a shelf whose last item goes here
        // must be dropped too. That keeps the promise that a shelf's items are never empty.
        std::erase_if(items, [](const schema::ShopItem* item) {
            return !IsVisible(*item) || !IsOfUse(*item) || !IsSold(*item);
        });
        if (!items.empty() && IsVisible(*shelf)) view.allVisibleShelves.push_back({name, shelf, items});
    }
    return view;
}

ShopView ShopManager::GetMainView() { return GetView(KnownETs::MainShopEtid); }

QCoro::Task<PromotionOffer> ShopManager::ApplyPromotionCode(std::shared_ptr<IPromoCodeService> service,
                                                            std::string code, bool autoApply) {
    // Trimmed and upper-cased once, so " abc " becomes "ABC" and the player's record, the service
    // and the command all see the same spelling.
    PromotionOffer offer{.promoCode = ApplyTrustedPromotionCodeCommand::ToUpper(Trim(code))};
    // Captures by reference and looks at the player anew on each call, which is what makes the
    // second check below worthwhile.
    const auto isUnused = [&] {
        return ApplyTrustedPromotionCodeCommand::CanApply(*GameState::Player, offer.promoCode);
    };
    // Builds a fresh offer, so grants or a GRATIS flag already read never leave with a refusal.
    const auto refuse = [&](std::int32_t errorCode) {
        return PromotionOffer{.errorCode = errorCode, .promoCode = offer.promoCode};
    };
    // Asked before the service is, which saves a call for a code this player has used.
    if (!isUnused()) co_return refuse(PromoErrorCodes::UserAlreadyClaimedPromoCode);

    const CheckPromoCommandResult check = co_await service->CheckPromotion(offer.promoCode);
    if (!check.successful) {
        log.Info("Claim was not successful ", check.errorCode);
        co_return refuse(check.errorCode);
    }
    if (!ReadContents(check.contents, offer)) co_return refuse(PromoErrorCodes::UnknownErrorCode);
    offer.pendingPromotion = check.promotionToClaim;

    if (autoApply) {
        // Another redemption of the code may have been quicker.
        const PlayerCommand grant = ApplyTrustedPromotionCodeCommand::Create(
            offer.promoCode, offer.resourceGrants, offer.isGratisAccount);
        // The wait for the service lets other code run, so the earlier answer may be stale. If the
        // code has been used meanwhile, the command isn't enqueued at all.
        if (!isUnused() || !Succeeded(co_await PlayerCommand::Enqueue(grant)))
            co_return refuse(PromoErrorCodes::UserAlreadyClaimedPromoCode);
        offer.isApplied = true;
        // The claim is sent only if the grant counts as saved, and it isn't awaited, so the offer
        // returns without it. Claim takes its own shared_ptr, which keeps the service alive until
        // it finishes.
        if (Fulfilment::IsSaved()) TaskExtensions::WrapErrors(Claim(service, offer.pendingPromotion));
    }
    // Also true without autoApply, when nothing has been granted yet; isApplied tells the two
    // apart, and pendingPromotion goes to the caller either way.
    offer.successful = true;
    co_return offer;
}

}
