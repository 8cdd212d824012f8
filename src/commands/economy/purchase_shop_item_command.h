#pragma once

#include <cstdint>
#include <string_view>

#include "commands/pipeline/player_command.h"
#include "content/requirements/requirement_manager.h"
#include "schema/content/requirement.pb.h"

namespace schema {
class PurchaseShopItemCommand;
class ShopItem;
}

namespace Zedoza::Game {

// The item's own costs; without a set of requirements, the gems for which its first resource is offered.
// Empty for an item that has no price.
RequirementList GetCost(const schema::ShopItem& item, const Player& player);

// Buys an item for resources, or takes it for nothing when one of its timers has run out.
struct PurchaseShopItemCommand {
    // It costs a video and is granted even while it cools down: ask ChestCooldownUtils, too.
    static constexpr std::string_view AdChestId = "ad_chest";

    static PlayerCommand Create(const schema::ShopItem& item, std::int32_t shopEtid);
    [[nodiscard]] static bool CanPurchase(const Player& player, const schema::ShopItem& item,
                                          std::int32_t shopEtid);
    static PlayerCommandResult ExecuteCommand(const schema::PurchaseShopItemCommand& command,
                                              const CommandContext& context);
};

}
