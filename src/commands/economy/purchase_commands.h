#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace schema {
class ActivateTrustedSubscriptionCommand;
class ApplyTrustedPromotionCodeCommand;
class ApplyTrustedPurchaseCommand;
class LapseSubscriptionsCommand;
}

namespace Zedoza::Game {

// These believe their sender, who has heard from the store or from the promotion service. Each is saved at
// once.

// Pays a product's grants, or the given ones in their place, and books its price; its result names them. The
// save remembers the store's transaction, which therefore pays once. It settles whatever sold the product, on
// each device that it reaches: an offer, a step of the progressive offer, or the piggy bank, which pays
// whatever was saved since the order, too.
struct ApplyTrustedPurchaseCommand {
    static PlayerCommand Create(std::int32_t productEtid, const GrantList& overrideGrants = {},
                                std::string transactionId = {});
    [[nodiscard]] static bool CanApply(const Player& player, std::int32_t productEtid);
    static bool WasApplied(const Player& player, std::string_view transactionId);
    static PlayerCommandResult ExecuteCommand(const schema::ApplyTrustedPurchaseCommand& command,
                                              const CommandContext& context);
};

// A subscription was bought, renewed or restored. Waits for a backend that tells of it.
struct ActivateTrustedSubscriptionCommand {
    static PlayerCommand Create(std::int32_t planEtid, std::string subscriptionId, DateTime expiresOn,
                                std::string store = {}, std::optional<std::int32_t> trialDays = {});
    static PlayerCommandResult ExecuteCommand(const schema::ActivateTrustedSubscriptionCommand& command,
                                              const CommandContext& context);
};
using ActivateSubscriptionCommand = ActivateTrustedSubscriptionCommand;

// Ends the subscriptions that had expired by then, and those that were revoked. Only the store knows whether
// they were renewed, so its manager sends this.
struct LapseSubscriptionsCommand {
    static PlayerCommand Create(DateTime expiredBy, std::string store = {},
                                const std::vector<std::string>& revokedIds = {});
    static bool CanLapse(const Player& player, DateTime expiredBy, std::string_view store);
    static PlayerCommandResult ExecuteCommand(const schema::LapseSubscriptionsCommand& command,
                                              const CommandContext& context);
};

// A code counts once for a player, in whatever case it is typed.
struct ApplyTrustedPromotionCodeCommand {
    static PlayerCommand Create(std::string code, const GrantList& grants, bool isGratis);
    [[nodiscard]] static bool CanApply(const Player& player, std::string_view code);
    static PlayerCommandResult ExecuteCommand(const schema::ApplyTrustedPromotionCodeCommand& command,
                                              const CommandContext& context);

    // The same in every language.
    static std::string ToUpper(std::string_view code);
};

}
