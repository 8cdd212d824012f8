/*
 * Turns grants into the icons and short texts of reward lines and bundle items. Render fills one
 * line, after following loot tables down to a grant that can be shown. Load makes an item of a
 * single grant, and PopulateShopBundleItemsFromGrants collects these until the slots are full.
 * Both ways take their icons from Reward::Of.
 */
#include "ui/rewards/reward_items.h"

#include "common/texts/number_text.h"
#include "content/templates/entity_template.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

// Compares bare amounts whatever the grant types are, so 500 of one resource beats 20 of another.
// On a tie the first one found stays. Null if the table is unknown or has no grants to offer;
// otherwise the result points into the template's own data.
static const schema::Grant* FindLargestGrant(std::int32_t lootTableEtid) {
    const schema::EntityTemplate* table = EntityTemplate::Get(lootTableEtid);
    if (!table) return nullptr;
    const schema::Grant* largest = nullptr;
    for (const schema::LootTableRoll& roll : table->components().loot_table().rolls()) {
        // A roll that is made zero times cannot pay out, so its grants must not be advertised.
        if (roll.roll_count() == 0) continue;
        for (const schema::LootTableOutcome& outcome : roll.outcomes())
            for (const schema::Grant& grant : outcome.grants())
                if (!largest || grant.grant_amount() > largest->grant_amount()) largest = &grant;
    }
    return largest;
}

RewardLineItem RewardLineItem::Render(const schema::Grant* grant) {
    constexpr int DeepestTable = 16;  // tables may name each other
    // Each turn replaces a table by its largest grant, which may be a table again. Depths 0 to 15
    // are looked up; a table still left at depth 16 becomes null, so tables that name each other
    // in a circle end as a hidden line instead of an endless loop.
    for (int depth = 0; grant && grant->grant_type() == schema::LootTableGrant; ++depth)
        grant = depth < DeepestTable ? FindLargestGrant(grant->grant_subject_id()) : nullptr;
    if (!grant) return {};

    const std::int32_t amount = grant->grant_amount();
    // Counted in minutes even beyond an hour: 5400 seconds give 90:00.
    const QString timer = QString("%1:00").arg(grant->expiring_seconds() / 60);
    RewardLineItem line{.isShown = true, .icon = Reward::Of(*grant).icon};
    switch (grant->grant_type()) {
        case schema::ResourceGrant: line.quantity = Format::Times(amount); break;
        case schema::RandomResourceGrant: line.quantity = Format::Times(grant->max_amount()); break;
        case schema::ExtendAdFreeGrant:
            // The amount is in minutes and the text in hours: 120 becomes 2.
            line.quantity = QLoc::alize("hour_amount", {{"amount", GroupedText(amount / 60)}});
            break;
        case schema::ExpiringResourceGrant:
            line.quantity = Format::Times(amount);
            line.timer = timer;
            break;
        case schema::DiscountedResourceGrant:
            // The amount is a whole percentage and is passed on as a fraction: 25 becomes 0.25.
            line.discount =
                QLoc::alize("percent_off", {{"percent", Format::Percent(amount / 100.0).toStdString()}});
            line.timer = timer;
            break;
        // Other types show their icon without a text.
        default: break;
    }
    return line;
}

std::optional<Reward> ShopBundleSingleItem::Load(const schema::Grant& grant) {
    switch (grant.grant_type()) {
        case schema::ResourceGrant:
            return Reward{Reward::Of(grant).icon, Format::Times(grant.grant_amount())};
        // Each grant opens one chest, and may leave out how many.
        case schema::ChestGrant: return Reward{Reward::Of(grant).icon, Format::Times(1)};
        case schema::ExtendAdFreeGrant: {
            const Reward time = Reward::Of(grant);
            return Reward{time.icon, QLoc::alize(schema::IAPLocalizationSheet, "lto_ad_free_label",
                                                 {{"time", time.amount.toStdString()}})};
        }
        default: return {};
    }
}

QVariantList ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(int slotCount, const GrantList& grants) {
    QVariantList items;
    // Grants that Load has no item for use up no slot: with two slots, a resource, a discount and
    // a chest give the resource and the chest. Order is kept, and what comes after the last slot
    // is dropped.
    for (const schema::Grant& grant : grants)
        if (const auto item = Load(grant); item && items.size() < slotCount)
            items << QVariant::fromValue(*item);
    return items;
}
}

#include "moc_reward_items.cpp"
