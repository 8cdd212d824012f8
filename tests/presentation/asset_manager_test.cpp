/*
 * Checks that AssetManager makes a separate object per call and returns null when the type, path
 * or bundle doesn't fit.
 */
#include "presentation/asset_manager.h"

#include <QQuickWindow>
#include <gtest/gtest.h>

#include "runtime/resources.h"
#include "schema/values.pb.h"
#include "ui/scenes/scene_bindings.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(AssetManager, MakesANewCopyEachTimeAndNothingForWhatItCannot) {
    AssetManager assets;
    const std::unique_ptr<SceneBindings> one(assets.CreateAsset<SceneBindings>("SceneElements/Main/Main"));
    const std::unique_ptr<SceneBindings> two(assets.CreateAsset<SceneBindings>("SceneElements/Main/Main"));
    EXPECT_TRUE(one && two && one != two);

    // The layout itself loads, as shown above, so the null comes from the requested type.
    EXPECT_FALSE(assets.CreateAsset<QQuickWindow>("SceneElements/Main/Main")) << "another type";
    EXPECT_FALSE(assets.CreateAsset<SceneBindings>("SceneElements/Nothing"));
    EXPECT_FALSE(assets.CreateAsset<SceneBindings>("../assets/SceneElements/Main/Main")) << "a way out";
    // An absolute path is refused even though it leads to the same layout.
    EXPECT_FALSE(assets.CreateAsset<SceneBindings>((ResourceRoot() / "SceneElements/Main/Main").string()));

    schema::AssetRef bundled;
    bundled.set_path("SceneElements/Main/Main");
    // The path alone would load; naming a bundle is what makes this reference fail.
    bundled.set_bundle_id("season");
    EXPECT_FALSE(assets.CreateAsset<SceneBindings>(bundled));
}
