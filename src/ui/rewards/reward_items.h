#pragma once

#include <optional>

#include "player/rules/grant_manager.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

// A grant as a RewardLine shows it: an icon with an amount, a discount or a time.
struct RewardLineItem {
    Q_GADGET

public:
    // Without a grant the line is hidden. A loot table shows its largest grant.
    static RewardLineItem Render(const schema::Grant* grant);

    FIELD(bool, isShown);
    FIELD(QString, icon);  // an asset
    FIELD(QString, quantity);
    FIELD(QString, discount);
    FIELD(QString, timer);

    bool operator==(const RewardLineItem&) const = default;
};

// What a bundle holds, for a RewardTile or a RewardRow: resources, chests and time without adverts.
namespace ShopBundleSingleItem {

std::optional<Reward> Load(const schema::Grant& grant);  // none for any other grant
QVariantList PopulateShopBundleItemsFromGrants(int slotCount, const GrantList& grants);
}

}
