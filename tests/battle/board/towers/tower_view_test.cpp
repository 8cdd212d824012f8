#include "battle/board/towers/tower_view.h"

#include <gtest/gtest.h>

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(TowerView, TurnsItsCannonClockwiseFromAbove) {
    TowerView tower;
    tower.setSize({192, 192});
    tower.SetPlace({100, 200});
    struct Case {
        const char* name;
        Vector2 target;
        double angle;  // degrees
    };
    for (const Case& c :
         {Case{"above", {100, 300}, 0}, Case{"right", {150, 200}, 90}, Case{"lower left", {50, 150}, -135}}) {
        SCOPED_TRACE(c.name);
        tower.LookAtTarget(c.target);
        EXPECT_NEAR(tower.CannonAngle(), c.angle, 0.001);
    }
}

TEST(TowerView, CompletesAMergeAtOnceWhenTheNextOneComes) {
    TowerView tower;
    tower.SetLooks({.mergeLevel = 1});
    tower.PlayMerged({.mergeLevel = 2}, 500);
    EXPECT_EQ(tower.Looks().mergeLevel, 1) << "until its layout has shrunk it";
    tower.PlayMerged({.mergeLevel = 3}, 500);
    EXPECT_EQ(tower.Looks().mergeLevel, 2);
    tower.ShowMerged();
    EXPECT_EQ(tower.Looks().mergeLevel, 3);
}
