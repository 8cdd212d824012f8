/*
 * Turns lists of grants into changes to the player and reports what was given. A Granting object
 * lives for one call: it checks the requirements of each grant, applies it by type and copies it
 * into the result. Loot is rolled into further grants that go through the same path, while the
 * contents of opened chests are reported apart. The functions on GrantResult then reshape that
 * report for showing it or for giving it again.
 */
#include "player/rules/grant_manager.h"

#include <algorithm>
#include <chrono>

#include "content/requirements/requirement_manager.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "player/rules/loot_table_manager.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.GrantManager");

namespace {

// Applies grants of every type and remembers what became of them.
class Granting {
public:
    // Keeps references to the player and the context, so it must not outlive the call that made
    // it.
    Granting(Player& player, DateTime time, const GrantContext& context)
        : player_(player), time_(time), context_(context) {}

    // Requirements are checked right before each grant is applied, so an earlier grant in the list
    // can change whether a later one passes. Rolled loot comes through here too and is checked in
    // the same way.
    void ApplyAll(const GrantList& grants) {
        for (const schema::Grant& grant : grants)
            if (RequirementManager::CheckRequirements(grant.requirements(), player_, time_)) Apply(grant);
    }

    GrantResult result;

private:
    // Loot and chest grants are not remembered themselves; what came out of them is. A random
    // resource is remembered as the plain resource grant that was drawn.
    void Apply(const schema::Grant& grant) {
        switch (grant.grant_type()) {
            case schema::ResourceGrant: return GiveResource(grant);
            case schema::RandomResourceGrant: return GiveResource(Draw(grant));
            case schema::CounterGrant:
                player_.IncrementCounter(grant.grant_subject(), grant.grant_amount());
                return Remember(grant);
            case schema::LootTableGrant:
            case schema::LootGrant: return ApplyAll(player_.Loot().Roll(grant));
            case schema::ExtendAdFreeGrant: return ExtendAdFree(grant);
            case schema::TowerClassUnlock: return UnlockTowerClass(grant);
            case schema::TowerPlacement: return OpenTowerPlacement(grant);
            case schema::ChestGrant: return OpenChest(grant);
            case schema::DiscountedResourceGrant: return GiveDiscount(grant);
            case schema::ExpiringResourceGrant: return GiveExpiringResource(grant);
            // All by name, so that the compiler asks for a new one.
            case schema::UnknownGrant:
            // Protobuf adds these two sentinels to the enum; like the unknown type they give
            // nothing.
            case schema::GrantType_INT_MIN_SENTINEL_DO_NOT_USE_:
            case schema::GrantType_INT_MAX_SENTINEL_DO_NOT_USE_: return;
        }
    }

    void Remember(const schema::Grant& grant) { *result.allGrants.Add() = grant; }

    // Builds a plain resource grant without the requirements, which have been checked by now.
    // Bounds of 2 and 5 are rolled between; if the minimum is not below the maximum, the fixed
    // amount is given and an error logged.
    schema::Grant Draw(const schema::Grant& grant) {
        schema::Grant drawn;
        drawn.set_grant_type(schema::ResourceGrant);
        drawn.set_grant_subject_id(grant.grant_subject_id());
        drawn.set_grant_amount(grant.grant_amount());
        if (grant.min_amount() < grant.max_amount())
            drawn.set_grant_amount(player_.Random().RollInclusive(grant.min_amount(), grant.max_amount()));
        else
            log.Error("Grant had misconfigured min/max amounts - defaulting to grant amount - min=",
                      grant.min_amount(), " max=", grant.max_amount());
        return drawn;
    }

    void GiveResource(const schema::Grant& grant) {
        player_.GrantResource(grant.grant_subject_id(), grant.grant_amount(), time_, context_);
        Remember(grant);
    }

    // Time is added to whichever is later, now or the stored end, so running time is not lost and
    // a lapsed one is not counted. At 10:00 a grant of 30 minutes turns an end of 12:00 into 12:30
    // and an end of 09:00 into 10:30.
    void ExtendAdFree(const schema::Grant& grant) {
        auto& end = *player_.Record().mutable_ad_free_date();
        end = ToTimestamp(std::max(time_, ToDateTime(end)) + std::chrono::minutes(grant.grant_amount()));
        Remember(grant);
    }

    // The subject id is the number of the class. A class the player already has leaves no trace in
    // the result.
    void UnlockTowerClass(const schema::Grant& grant) {
        const auto towerClass = static_cast<schema::TowerClass>(grant.grant_subject_id());
        if (player_.IsTowerClassUnlocked(towerClass)) return;
        player_.UnlockClass(towerClass);
        Remember(grant);
    }

    // Adds one placement whatever the amount says, and only before the first prestige and below
    // the player's maximum. Otherwise nothing is remembered.
    void OpenTowerPlacement(const schema::Grant& grant) {
        schema::Player& record = player_.Record();
        if (record.prestige_count() > 0) return;
        if (record.tower_placement_states_size() >= player_.GetMaxTowerPlacements()) return;
        record.add_tower_placement_states();
        Remember(grant);
    }

    // Without a positive lifetime the grant is dropped: neither given nor remembered, just logged.
    static bool HasLifetime(const schema::Grant& grant, std::string_view kind) {
        if (grant.expiring_seconds() > 0) return true;
        log.Error("tried to grant ", kind, " resource with non-positive expiration timer");
        return false;
    }

    // Received joins what the chest gave directly with what came from chests inside it, so nested
    // chests end up in one flat list.
    void OpenChest(const schema::Grant& grant) {
        result.fromChests.MergeFrom(player_.OpenChest(grant.grant_subject_id(), time_, context_).Received());
    }

    void GiveDiscount(const schema::Grant& grant) {
        if (!HasLifetime(grant, "discount")) return;
        player_.GrantDiscount(grant.grant_subject_id(), grant.grant_amount(),
                              std::chrono::seconds(grant.expiring_seconds()), time_);
        Remember(grant);
    }

    void GiveExpiringResource(const schema::Grant& grant) {
        if (!HasLifetime(grant, "expiring")) return;
        player_.GrantExpiringResource(grant.grant_subject_id(), grant.grant_amount(),
                                      std::chrono::seconds(grant.expiring_seconds()), time_, context_);
        Remember(grant);
    }

    Player& player_;
    // One moment serves the whole run, for requirement checks as well as for the start of
    // lifetimes.
    DateTime time_;
    const GrantContext& context_;
};

}

GrantList MakeResourceGrants(std::int32_t resourceEtid, std::int32_t amount) {
    GrantList grants;
    schema::Grant& grant = *grants.Add();
    grant.set_grant_type(schema::ResourceGrant);
    grant.set_grant_subject_id(resourceEtid);
    grant.set_grant_amount(amount);
    return grants;
}

GrantList SumResourceGrants(const GrantList& grants) {
    GrantList sums;
    for (const schema::Grant& grant : grants) {
        if (grant.grant_type() != schema::ResourceGrant) continue;
        // Searching the sums made so far keeps the order of first appearance: 5 of A, 2 of B and 3
        // of A become 8 of A and 2 of B. The addition is done in 64 bits and then saturated, so it
        // cannot wrap around.
        auto sum = std::ranges::find(sums, grant.grant_subject_id(), &schema::Grant::grant_subject_id);
        if (sum == sums.end())
            sums.MergeFrom(MakeResourceGrants(grant.grant_subject_id(), grant.grant_amount()));
        else sum->set_grant_amount(Saturate(std::int64_t{sum->grant_amount()} + grant.grant_amount()));
    }
    return sums;
}

// Works on copies, so the result keeps its requirements. They are cleared because they held once
// and might fail when the grants are given again.
GrantList GrantResult::Received() const {
    GrantList received = allGrants;
    received.MergeFrom(fromChests);
    for (schema::Grant& grant : received) grant.clear_requirements();
    return received;
}

GrantList GrantResult::OtherGrants() const {
    GrantList others;
    for (const schema::Grant& grant : allGrants)
        if (grant.grant_type() != schema::ResourceGrant) *others.Add() = grant;
    return others;
}

// The resources are rebuilt as sums and carry no requirements; the other grants are copied whole.
GrantList GrantResult::ResourcesThenOthers() const {
    GrantList grants = FlattenedResourceGrants();
    grants.MergeFrom(OtherGrants());
    return grants;
}

GrantResult GrantManager::ProcessGrants(const GrantList& grants, Player& player, DateTime time,
                                        const GrantContext& context) {
    Granting granting(player, time, context);
    granting.ApplyAll(grants);
    return std::move(granting.result);
}

// Goes through a list of one so that the grant's own requirements are checked here as well.
GrantResult GrantManager::ProcessGrant(const schema::Grant& grant, Player& player, DateTime time,
                                       const GrantContext& context) {
    GrantList single;
    *single.Add() = grant;
    return ProcessGrants(single, player, time, context);
}

GrantResult GrantManager::ProcessGrantList(std::int32_t etid, Player& player, DateTime time,
                                           const GrantContext& context) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(etid);
    if (!et || !et->components().has_grant_list()) {
        log.Error("There is no grant list with the etid ", etid);
        return {};
    }
    return ProcessGrants(et->components().grant_list().grants(), player, time, context);
}

}
