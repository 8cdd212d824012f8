#include "shop/store/fulfilment.h"

#include <algorithm>

#include "commands/economy/offer_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/pipeline/command_result.h"
#include "commands/pipeline/simulation_manager.h"
#include "player/features/progressive_iap_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::Fulfilment {

QCoro::Task<std::optional<GrantList>> GrantPurchase(PurchaseOrder order, std::string transactionId) {
    const Player& player = *GameState::Player;
    if (!ApplyTrustedPurchaseCommand::CanApply(player, order.etid)) co_return std::nullopt;

    // The grant comes last and is saved at once, so a save that has it has all of this. After a death in
    // between, the store delivers again and these find nothing left to do.
    if (const auto* offer = player.TryGetLtoStateMatchingIAPEtid(order.etid);
        offer && !offer->current_is_completed())
        co_await PlayerCommand::Enqueue(MarkLTOCompleteCommand::Create(offer->entity_template_id()));
    if (const auto* step = ProgressiveIapManager::GetNextItem(player); step && step->iap_etid() == order.etid)
        co_await PlayerCommand::Enqueue(ClaimNextProgressiveIapRewardsCommand::Create());
    const PlayerCommandResult result = co_await PlayerCommand::Enqueue(
        ApplyTrustedPurchaseCommand::Create(order.etid, order.overrideGrants, transactionId));
    co_return Succeeded(result) ? std::optional(GetGrants(result)) : std::nullopt;
}

QCoro::Task<bool> ActivateSubscription(std::int32_t etid, std::string subscriptionId, DateTime expiresOn) {
    const auto isThisPeriod = [&](const schema::Subscription& known) {
        return known.subscription_id() == subscriptionId &&
               known.expires_on().seconds() == expiresOn.UnixSeconds();
    };
    if (std::ranges::any_of(GameState::Player->Record().subscriptions().active_subscriptions(), isThisPeriod))
        co_return true;
    co_return Succeeded(co_await PlayerCommand::Enqueue(
        ActivateSubscriptionCommand::Create(etid, subscriptionId, expiresOn)));
}

QCoro::Task<> LapseSubscriptions(DateTime expiredBy) {
    if (LapseSubscriptionsCommand::CanLapse(*GameState::Player, expiredBy))
        co_await PlayerCommand::Enqueue(LapseSubscriptionsCommand::Create(expiredBy));
}

bool IsSaved() {
    const auto& saves = ServiceLocator::SimulationManager;
    return saves->PersistenceEnabled && !saves->IsDeviceRefusingSaves();
}

}
