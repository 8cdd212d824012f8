#pragma once

#include <optional>
#include <vector>

#include "player/rules/grant_manager.h"

namespace Zedoza::Game {

struct LootTableResult {
    GrantList resourceGrants;
    GrantList otherGrants;

    GrantList FlattenedResourceGrants() const { return SumResourceGrants(resourceGrants); }
    // Gives the resources first, and answers what reached the player.
    GrantResult Execute(Player& player, DateTime time, const GrantContext& context) const;
};

// Rolls loot tables on the player's own random streams. Tables within tables are rolled in place. Draws pass
// over cards that the player needs no more of: within their table, then to the first table beside it.
class LootTableManager {
public:
    explicit LootTableManager(Player& player) : player_(player) {}

    // One roll, without the outcomes that hold an excluded grant. None and an error line without a table.
    std::optional<LootTableResult> Process(std::int32_t lootTableEtid,
                                           const std::vector<schema::Grant>& excluded = {});

    // Up to so many of the grants that the table could give, in random order, without those to avoid.
    LootTableResult Fill(std::int32_t lootTableEtid, std::int32_t count,
                         const std::vector<schema::Grant>& avoided);

    // What a grant of loot comes to: its table rolled grant_amount times.
    GrantList Roll(const schema::Grant& loot);

private:
    const schema::LootTableComponent* FindTable(std::int32_t lootTableEtid) const;
    template <class Part>
    bool IsOpen(const Part& part) const;  // a table, one of its rolls or an outcome
    void RollTable(const schema::LootTableComponent& table, const std::vector<schema::Grant>& excluded,
                   int depth, GrantList& results);
    // Whether the grant rolls a table that holds nothing but such cards.
    bool IsInVain(const schema::Grant& grant) const;
    void TakeAll(const GrantList& grants, const std::vector<schema::Grant>& excluded, int depth,
                 GrantList& results);
    void Take(const schema::Grant& grant, const std::vector<schema::Grant>& excluded, int depth,
              GrantList& results);

    Player& player_;
};

}
