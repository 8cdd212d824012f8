/*
 * Builds the list that ties the economy commands to their ExecuteCommand functions. Most are
 * entered with On, while two that hand out goods, purchases and promotion codes, use PaysOnce and
 * bring along a test against the player's record.
 */
#include "commands/economy/offer_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/economy/purchase_shop_item_command.h"
#include "commands/economy/resource_commands.h"
#include "commands/pipeline/command_table.h"
#include "schema/commands/economy_commands.pb.h"

namespace Zedoza::Game {

CommandList ListEconomyCommands() {
    return {
        On(StartLTOCommand::ExecuteCommand),
        On(MarkLTOCompleteCommand::ExecuteCommand),
        On(ClaimNextProgressiveIapRewardsCommand::ExecuteCommand),
        On(FillPiggyBankCommand::ExecuteCommand),
        On(ResetPiggyBankCommand::ExecuteCommand),
        On(ResetPiggyBankReminderCommand::ExecuteCommand),
        PaysOnce(ApplyTrustedPurchaseCommand::ExecuteCommand,
                 [](const Player& player, const auto& purchase) {
                     // Goes by the transaction and not by the product, so buying the same thing
                     // again under another id is a purchase of its own.
                     return ApplyTrustedPurchaseCommand::WasApplied(player, purchase.transaction_id());
                 }),
        UrgentlyOn(ActivateTrustedSubscriptionCommand::ExecuteCommand),
        On(LapseSubscriptionsCommand::ExecuteCommand),
        PaysOnce(ApplyTrustedPromotionCodeCommand::ExecuteCommand,
                 [](const Player& player, const auto& gift) {
                     // Negated so that true means the same as in the purchase entry above: this
                     // one must not be paid out now.
                     return !ApplyTrustedPromotionCodeCommand::CanApply(player, gift.promotion_code());
                 }),
        On(PurchaseShopItemCommand::ExecuteCommand),
        On(GrantResourceCommand::ExecuteCommand),
        On(OfferWallGrantCommand::ExecuteCommand),
        On(ResourceConversionCommand::ExecuteCommand),
        On(RegenerateResourcesCommand::ExecuteCommand),
    };
}

}
