/*
 * Rolls loot tables into plain lists of grants without giving them to the player; Execute or the
 * caller does that. Take and RollTable call each other: Take passes ordinary grants through and
 * rolls those that stand for a table, RollTable draws outcomes and hands their grants back by way
 * of TakeAll. The depth passed along ends tables that contain themselves. Outcomes that would only
 * bring cards the player has no need of are avoided where there is something better.
 */
#include "player/rules/loot_table_manager.h"

#include <algorithm>
#include <functional>

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/rules/card_needs.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LootTableManager");

namespace {

constexpr int DeepestTable = 8;  // ends tables that contain themselves

// The amount counts too, so 10 of a resource does not match 20 of it. Requirements and the
// remaining fields are ignored.
bool IsSameGrant(const schema::Grant& a, const schema::Grant& b) {
    return a.grant_type() == b.grant_type() && a.grant_subject_id() == b.grant_subject_id() &&
           a.grant_subject() == b.grant_subject() && a.grant_amount() == b.grant_amount();
}

bool IsAmong(const std::vector<schema::Grant>& grants, const schema::Grant& grant) {
    return std::ranges::any_of(grants, [&](const schema::Grant& other) { return IsSameGrant(grant, other); });
}

// A single match is enough to rule out the whole outcome.
bool HasAnyOf(const std::vector<schema::Grant>& grants, const schema::LootTableOutcome& outcome) {
    return std::ranges::any_of(outcome.grants(),
                               [&](const schema::Grant& grant) { return IsAmong(grants, grant); });
}

// One useful grant makes the outcome useful; an outcome without grants has no use.
bool HasUse(const schema::LootTableOutcome& outcome, const Player& player) {
    return std::ranges::any_of(outcome.grants(),
                               [&](const schema::Grant& grant) { return IsOfUse(grant, player); });
}

// A weight of 0 or less counts as 1, so each candidate can be drawn and the total stays positive.
std::int32_t Weight(const schema::LootTableOutcome& outcome) { return std::max(outcome.weight(), 1); }

// Keeps the order within both lists. Only plain resource grants count as resources; random ones go
// to the others.
LootTableResult Sort(const GrantList& grants) {
    LootTableResult result;
    for (const schema::Grant& grant : grants)
        *(grant.grant_type() == schema::ResourceGrant ? result.resourceGrants : result.otherGrants).Add() =
            grant;
    return result;
}

using Outcomes = std::vector<const schema::LootTableOutcome*>;

Outcomes Draw(const Outcomes& candidates, schema::LootTableRollType rollType, RandomManager& random) {
    if (candidates.empty()) return {};
    const auto roll = [&](std::int32_t end) {
        return random.RollExclusive(RandomManager::LootTables, 0, end);
    };
    switch (rollType) {
        case schema::Uniform: return {candidates[roll(std::ssize(candidates))]};
        case schema::All: return candidates;
        case schema::Weighted: {
            std::int32_t total = 0;
            for (const auto* outcome : candidates) total += Weight(*outcome);
            // The roll lies below the total, so the walk always ends on a candidate. Weights of 1,
            // 3 and 2 make a total of 6: a roll of 3 falls to 2, then to -1, and takes the second.
            std::int32_t left = roll(total);
            return {*std::ranges::find_if(candidates, [&](const auto* outcome) {
                left -= Weight(*outcome);
                return left < 0;
            })};
        }
        default: return {};
    }
}

}

// Resources are given before the rest, and requirements are checked once more on the way.
GrantResult LootTableResult::Execute(Player& player, DateTime time, const GrantContext& context) const {
    GrantList grants = resourceGrants;
    grants.MergeFrom(otherGrants);
    return GrantManager::ProcessGrants(grants, player, time, context);
}

const schema::LootTableComponent* LootTableManager::FindTable(std::int32_t lootTableEtid) const {
    const schema::EntityTemplate* et = player_.GetEntityTemplateById(lootTableEtid);
    if (et && et->components().has_loot_table()) return &et->components().loot_table();
    log.Error("Invalid loot table provided");
    return nullptr;
}

// Serves tables, rolls and outcomes alike, judged at the time of the player's command.
template <class Part>
bool LootTableManager::IsOpen(const Part& part) const {
    return RequirementManager::CheckVisibleAndUnlocked(GetRequirements(part), player_, player_.CommandTime)
        .successful;
}

// No value means that there is no such table; a closed table gives an empty result instead. The
// excluded grants also hold for tables within this one.
std::optional<LootTableResult> LootTableManager::Process(std::int32_t lootTableEtid,
                                                         const std::vector<schema::Grant>& excluded) {
    const schema::LootTableComponent* table = FindTable(lootTableEtid);
    if (!table) return {};
    GrantList grants;
    RollTable(*table, excluded, 1, grants);
    return Sort(grants);
}

// Picks from the grants listed directly in the table, each entry at most once. Weights, roll types
// and roll counts play no part, and a grant that names another table is returned as it is, not
// rolled.
LootTableResult LootTableManager::Fill(std::int32_t lootTableEtid, std::int32_t count,
                                       const std::vector<schema::Grant>& avoided) {
    const schema::LootTableComponent* table = FindTable(lootTableEtid);
    if (!table || !IsOpen(*table)) return {};
    std::vector<schema::Grant> possible;
    for (const schema::LootTableRoll& roll : table->rolls())
        for (const schema::LootTableOutcome& outcome : roll.outcomes())
            for (const schema::Grant& grant : outcome.grants())
                if (IsOpen(roll) && IsOpen(outcome) && !IsAmong(avoided, grant)) possible.push_back(grant);
    player_.Random().Shuffle(possible);
    // Asking for 5 when 3 are possible gives 3.
    possible.resize(std::clamp<std::size_t>(count, 0, possible.size()));
    return Sort({possible.begin(), possible.end()});
}

GrantList LootTableManager::Roll(const schema::Grant& loot) {
    GrantList grants;
    Take(loot, {}, 0, grants);
    return grants;
}

void LootTableManager::Take(const schema::Grant& grant, const std::vector<schema::Grant>& excluded, int depth,
                            GrantList& results) {
    // An ordinary grant keeps its requirements for whoever applies it. It passes before the depth
    // check, so the deepest table still yields its plain grants.
    if (grant.grant_type() != schema::LootTableGrant && grant.grant_type() != schema::LootGrant) {
        *results.Add() = grant;
        return;
    }
    if (depth == DeepestTable) {
        log.Error("A loot table contains itself");
        return;
    }
    // Checked here because a table's grant does not itself appear in the results, so nobody could
    // check it later.
    if (!RequirementManager::CheckRequirements(grant.requirements(), player_, player_.CommandTime)) return;
    const auto* table =
        grant.grant_type() == schema::LootGrant ? &grant.loot() : FindTable(grant.grant_subject_id());
    // The amount says how often the table is rolled. Each roll goes one level deeper, so eight
    // tables can lie within one another and a ninth is refused.
    for (std::int32_t i = 0; table && i < grant.grant_amount(); ++i)
        RollTable(*table, excluded, depth + 1, results);
}

// True when the table has open outcomes and none of them is of use. A nested table counts as
// useful, since only resource grants are judged by need, so this looks one level deep. A table
// with nothing open is not in vain.
bool LootTableManager::IsInVain(const schema::Grant& grant) const {
    if (grant.grant_type() != schema::LootTableGrant) return false;
    bool holdsAny = false;
    for (const schema::LootTableRoll& roll :
         ComponentsOf(player_, grant.grant_subject_id()).loot_table().rolls())
        for (const schema::LootTableOutcome& outcome : roll.outcomes()) {
            if (!IsOpen(outcome)) continue;
            if (HasUse(outcome, player_)) return false;
            holdsAny = true;
        }
    return holdsAny;
}

void LootTableManager::TakeAll(const GrantList& grants, const std::vector<schema::Grant>& excluded, int depth,
                               GrantList& results) {
    for (const schema::Grant& grant : grants) {
        // A table in vain is replaced by the first useful one beside it, which is rolled in
        // addition to its own turn. Only the id changes: the amount and requirements stay those of
        // the replaced grant.
        schema::Grant taken = grant;
        if (IsInVain(grant)) {
            const auto other = std::ranges::find_if(grants, [this](const schema::Grant& beside) {
                return beside.grant_type() == schema::LootTableGrant && !IsInVain(beside);
            });
            if (other != grants.end()) taken.set_grant_subject_id(other->grant_subject_id());
        }
        Take(taken, excluded, depth, results);
    }
}

void LootTableManager::RollTable(const schema::LootTableComponent& table,
                                 const std::vector<schema::Grant>& excluded, int depth, GrantList& results) {
    if (!IsOpen(table)) return;
    for (const schema::LootTableRoll& roll : table.rolls()) {
        if (!IsOpen(roll)) continue;
        // An unset roll count still means one roll. A count of 2 with 1 bonus roll makes 3 if the
        // bonus requirements hold.
        std::int32_t count = std::max(roll.roll_count(), 1);
        if (RequirementManager::CheckRequirements(roll.bonus_roll_requirements(), player_,
                                                  player_.CommandTime))
            count += roll.bonus_rolls();

        Outcomes candidates;
        for (const schema::LootTableOutcome& outcome : roll.outcomes())
            if (IsOpen(outcome) && !HasAnyOf(excluded, outcome)) candidates.push_back(&outcome);
        const auto isUseful = [this](const auto* outcome) { return HasUse(*outcome, player_); };
        // Useless outcomes are dropped only if a useful one remains; otherwise they all stay, so
        // that the roll still gives something. A roll that takes everything has no choice to
        // improve and is left alone.
        if (roll.roll_type() != schema::All && std::ranges::any_of(candidates, isUseful))
            std::erase_if(candidates, std::not_fn(isUseful));

        // The candidates stay the same for all draws, so an outcome can come up more than once.
        // Need is not weighed anew between draws, as nothing has reached the player yet.
        for (std::int32_t i = 0; i < count; ++i)
            for (const auto* outcome : Draw(candidates, roll.roll_type(), player_.Random()))
                TakeAll(outcome->grants(), excluded, depth, results);
    }
}

}
