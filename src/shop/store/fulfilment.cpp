/*
 * Turns paid orders into player commands, and answers by the command's outcome whether the player
 * has the goods. Checks on the player come before the queue, so a purchase that can't apply, a
 * subscription already noted or a needless lapse costs no command.
 */
#include "shop/store/fulfilment.h"

#include <algorithm>

#include "commands/economy/purchase_commands.h"
#include "commands/pipeline/command_result.h"
#include "commands/pipeline/simulation_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::Fulfilment {

QCoro::Task<std::optional<GrantList>> GrantPurchase(PurchaseOrder order, std::string transactionId) {
    if (!ApplyTrustedPurchaseCommand::CanApply(*GameState::Player, order.etid)) co_return std::nullopt;
    const PlayerCommandResult result = co_await PlayerCommand::Enqueue(
        ApplyTrustedPurchaseCommand::Create(order.etid, order.goods, transactionId));
    co_return Succeeded(result) ? std::optional(GetGrants(result)) : std::nullopt;
}

QCoro::Task<bool> ActivateSubscription(std::int32_t etid, std::string subscriptionId, DateTime expiresOn,
                                       std::string store, std::optional<std::int32_t> trialDays) {
    // A renewal has a later end, so it isn't noted yet: an end known as second 1000 and told again
    // as 1000 needs no command, while 2000 does.
    const auto isNoted = [&](const schema::Subscription& known) {
        return known.subscription_id() == subscriptionId && known.store() == store &&
               known.expires_on().seconds() == expiresOn.UnixSeconds();
    };
    if (std::ranges::any_of(GameState::Player->Record().subscriptions().active_subscriptions(), isNoted))
        co_return true;
    co_return Succeeded(co_await PlayerCommand::Enqueue(
        ActivateSubscriptionCommand::Create(etid, subscriptionId, expiresOn, store, trialDays)));
}

QCoro::Task<> LapseSubscriptions(DateTime expiredBy, std::string store, std::vector<std::string> revokedIds) {
    // Revoked ids go to the command even if no date has run out.
    if (!revokedIds.empty() || LapseSubscriptionsCommand::CanLapse(*GameState::Player, expiredBy, store))
        co_await PlayerCommand::Enqueue(LapseSubscriptionsCommand::Create(expiredBy, store, revokedIds));
}

bool IsSaved() {
    const auto& saves = ServiceLocator::SimulationManager;
    // Both must hold: saving is switched on, and the device still takes the saves.
    return saves->PersistenceEnabled && !saves->IsDeviceRefusingSaves();
}

}
