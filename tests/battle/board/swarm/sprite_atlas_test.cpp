#include "battle/board/swarm/sprite_atlas.h"

#include <gtest/gtest.h>

namespace Zedoza::Game {

TEST(SpriteAtlas, HoldsOnlyWhatTheStageShows) {
    SpriteAtlas atlas;
    atlas.SetTextLooks("Quicksand", Qt::black);
    const auto draw = [&](const Sprite& sprite) { return atlas.Image().copy(sprite.area.toRect()); };
    const auto figure = [&] { return draw(atlas.Still("Art/Enemies/Grubling")); };
    const auto digit = [&] { return draw(atlas.Character(U'8').sprite); };
    atlas.Character(U' ');
    const QImage figureBefore = figure(), digitBefore = digit();
    ASSERT_FALSE(figureBefore.isNull());

    const int height = atlas.Image().height();
    atlas.Prepare({"Art/Enemies/KilnDame", "Art/Enemies/MoonRam", "Art/Enemies/Grubling"});
    EXPECT_EQ(figure(), figureBefore);
    EXPECT_EQ(digit(), digitBefore);
    EXPECT_GT(atlas.Image().height(), height);
    atlas.Prepare({"Art/Enemies/Grubling"});
    EXPECT_EQ(figure(), figureBefore);
    EXPECT_EQ(digit(), digitBefore);
    EXPECT_EQ(atlas.Image().height(), height);
}

}
