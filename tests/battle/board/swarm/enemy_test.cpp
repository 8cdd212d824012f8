/*
 * Moves one enemy through several steps and checks which way it faces after each.
 */
#include "battle/board/swarm/enemy.h"

#include <gtest/gtest.h>

#include "schema/content/battle_config.pb.h"
#include "schema/content/enemy.pb.h"
#include "simulation/elements/enemy_info.h"

namespace Zedoza::Game {

TEST(Enemy, FacesWhereItWalks) {
    using enum Enemy::Direction;
    const schema::EnemyComponent kind;
    EnemyInfo info;
    info.component = &kind;
    Enemy enemy(info, schema::GeneralConfigComponent());
    struct Case {
        const char* name;
        Vector2 way;
        Enemy::Direction facing;
    };
    // The longer axis decides, and a tie goes to the vertical one. The order matters: standing
    // still keeps the Left of the case before.
    for (const Case& c : {Case{"right", {2, 1}, Right}, Case{"up", {1, 2}, Up}, Case{"left", {-2, 1}, Left},
                          Case{"held still", {0, 0}, Left}, Case{"diagonal", {1, -1}, Down}}) {
        enemy.MoveTo(enemy.Position() + c.way);
        EXPECT_EQ(enemy.Facing(), c.facing) << c.name;
    }
}

}
