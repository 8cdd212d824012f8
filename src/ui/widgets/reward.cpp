/*
 * Maps a grant, or a resource with an amount, to the icon and the short text that stand for it.
 * Of(grant) lets Describe choose by grant type and then applies the grant's own icon if it names
 * one. A type with nothing to show gives an empty Reward, which ListOf recognizes by comparison
 * and drops. Lookups by etid go through the current player, who must exist.
 */
#include "ui/widgets/reward.h"

#include "player/player.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

static QString IconOf(std::int32_t etid) { return ToQt(Icon::AssetOf(*GameState::Player, etid)); }

static Reward Describe(const schema::Grant& grant) {
    const std::int32_t subject = grant.grant_subject_id(), amount = grant.grant_amount();
    // A single one gets no number: an amount of 1 gives an empty text, 3 gives "3".
    const QString several = amount > 1 ? Format::Number(amount) : QString();
    switch (grant.grant_type()) {
        case schema::ResourceGrant:
        case schema::ExpiringResourceGrant: return Reward::Of(subject, amount);
        case schema::RandomResourceGrant:
            return {IconOf(subject), Format::Amount(subject, grant.min_amount()) + "–" +
                                         Format::Amount(subject, grant.max_amount())};
        // The amount is a percentage off: 20 goes to the formatter as -0.2. Dividing by 100.0
        // keeps the fraction that whole numbers would lose.
        case schema::DiscountedResourceGrant: return {IconOf(subject), Format::Percent(-amount / 100.0)};
        case schema::ChestGrant: return {IconOf(subject), several};
        case schema::LootTableGrant:
        case schema::LootGrant: return {"Art/Icons/Chest", several};
        case schema::ExtendAdFreeGrant:
            return {"Art/Icons/AdFree", Format::Duration(std::chrono::minutes(amount))};
        case schema::TowerPlacement: return {"Art/Board/Placement", {}};
        case schema::TowerClassUnlock: {
            const Player& player = *GameState::Player;
            // The subject is a tower class here, not an etid, so the icon is found through a tower
            // of that class and its linked etid.
            const std::int32_t tower = player.GetTowerEtid(static_cast<schema::TowerClass>(subject), 0);
            return {IconOf(player.GetLinkedEtid(tower)), {}};
        }
        // All by name, so that the compiler asks for a new one.
        case schema::UnknownGrant:
        case schema::CounterGrant:
        case schema::GrantType_INT_MIN_SENTINEL_DO_NOT_USE_:
        case schema::GrantType_INT_MAX_SENTINEL_DO_NOT_USE_: break;
    }
    return {};
}

Reward Reward::Of(const schema::Grant& grant) {
    Reward reward = Describe(grant);
    // Only the icon is replaced, the amount stays. With an override even a type that Describe
    // leaves empty is kept by ListOf.
    if (!grant.override_icon().path().empty()) reward.icon = ToQt(grant.override_icon().path());
    return reward;
}

Reward Reward::Of(std::int32_t resourceEtid, const BigDouble& amount) {
    return {IconOf(resourceEtid), Format::Amount(resourceEtid, amount)};
}

}

#include "moc_reward.cpp"
