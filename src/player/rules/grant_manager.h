#pragma once

#include "common/date_time.h"
#include "schema/content/grant.pb.h"

namespace Zedoza::Game {

class Player;
struct GrantContext;

using GrantList = google::protobuf::RepeatedPtrField<schema::Grant>;

// A list of that one grant.
GrantList MakeResourceGrants(std::int32_t resourceEtid, std::int32_t amount);

// One resource grant for each resource, in order of first appearance; other grants are left out.
GrantList SumResourceGrants(const GrantList& grants);

struct GrantResult {
    // What reached the player, in order: what was drawn and rolled in place of the tables, no opened chests
    // and nothing that changed nothing.
    GrantList allGrants;
    GrantList fromChests;  // what was in the chests that it opened

    // Grants that give all of this again, whatever was drawn, rolled or required.
    GrantList Received() const;

    GrantList FlattenedResourceGrants() const { return SumResourceGrants(allGrants); }
    GrantList OtherGrants() const;
    GrantList ResourcesThenOthers() const;
};

// The only way on which grants reach a player. A grant whose own requirements fail is passed over.
class GrantManager {
public:
    static GrantResult ProcessGrants(const GrantList& grants, Player& player, DateTime time,
                                     const GrantContext& context);
    static GrantResult ProcessGrant(const schema::Grant& grant, Player& player, DateTime time,
                                    const GrantContext& context);
    // The grants of a template; none and an error line when it has no list.
    static GrantResult ProcessGrantList(std::int32_t etid, Player& player, DateTime time,
                                        const GrantContext& context);
};

}
