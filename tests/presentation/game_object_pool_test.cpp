/*
 * Checks that pooled items are reused before new ones are made, and that a pool takes its copies
 * along when it ends. The board outlives the inner scope so that its children can be checked
 * afterwards.
 */
#include "presentation/game_object_pool.h"

#include <gtest/gtest.h>

#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"

using namespace Zedoza::Game;

TEST(GameObjectPool, HandsOutIdleCopiesBeforeItMakesMore) {
    ServiceLocator::AssetManager = std::make_shared<AssetManager>();
    ServiceLocator::AssetManager->SetLayout("Spark", "import QtQuick\nItem {}");
    QQuickItem board;
    {
        GameObjectPoolHandler pools;
        QQuickItem* first = pools.GetObject("Spark", board);
        QQuickItem* second = pools.GetObject("Spark", board);
        EXPECT_EQ(board.childItems(), (QList{first, second}));

        GameObjectPool::ReturnObjectToPool(*second);
        EXPECT_EQ(pools.GetObject("Spark", board), second);
        // Both copies are idle now, and the first one made is handed out first.
        pools.ReturnAllObjectsToAllPools();
        EXPECT_TRUE(board.childItems().empty());
        EXPECT_EQ(pools.GetObject("Spark", board), first);

        GameObjectPool three("Spark", 3);
        for (const bool isBeyondTheStock : {false, false, false, true}) {
            // Starts as the opposite of the expected answer, so GetObject has to write the flag in
            // both cases.
            bool created = !isBeyondTheStock;
            three.GetObject(board, &created);
            EXPECT_EQ(created, isBeyondTheStock);
        }

        // An item that came from no pool keeps its parent.
        QQuickItem stranger(&board);
        GameObjectPool::ReturnObjectToPool(stranger);
        EXPECT_EQ(stranger.parentItem(), &board);
    }
    EXPECT_TRUE(board.childItems().empty()) << "copies end with their pool";
    ServiceLocator::AssetManager = nullptr;
}
