/*
 * Checks which asset an icon takes from a template, and that an icon on screen swaps what it shows
 * when its asset changes. The first test runs a table of templates without a window. The second
 * steps a frame after each change and then looks at the icon's first child.
 */
#include "ui/widgets/icon.h"

#include "schema/content/entity_template.pb.h"
#include "ui/screen_test.h"

using namespace Zedoza::Game;

TEST(Icon, ATemplateNamesItsAsset) {
    struct Case {
        const char *icon, *hero, *closedChest;
        bool isHero;
        const char* asset;
    };
    // A closed chest goes before the plain icon, and for a hero the hero icon goes before both.
    // Without a hero icon the plain one serves, and without a plain one the hero icon does, even
    // where no hero is asked for.
    for (const Case& c :
         {Case{"coin", "coins", "", false, "coin"}, Case{"coin", "coins", "", true, "coins"},
          Case{"coin", "", "", true, "coin"}, Case{"", "coins", "", false, "coins"},
          Case{"coin", "", "chest", false, "chest"}, Case{"coin", "hero", "chest", true, "hero"}}) {
        schema::EntityTemplate et;
        auto& components = *et.mutable_components();
        components.mutable_asset()->mutable_icon()->set_path(c.icon);
        // An empty string leaves the field unset, while the plain icon's path is set even when it
        // is empty.
        if (*c.hero) components.mutable_asset()->mutable_hero_icon()->set_path(c.hero);
        if (*c.closedChest)
            components.mutable_chest()->mutable_chest_closed_prefab()->set_path(c.closedChest);
        EXPECT_EQ(Icon::AssetOf(et, c.isHero), c.asset);
    }
}

using IconTest = ScreenTest;

TEST_F(IconTest, ShowsAPictureOrALayoutOneAtATime) {
    ExpectError("NoSuchIcon");
    ServiceLocator::AssetManager->SetLayout("TestIcon",
                                            "import Zedoza.Game\nIcon { asset: 'Art/Icons/Coin' }");
    auto* icon = ServiceLocator::UI->AddHUDElement("TestIcon");
    const auto shown = [&] {
        Step();
        return icon->childItems().isEmpty() ? QString()
                                            : icon->childItems().front()->property("source").toString();
    };
    EXPECT_TRUE(shown().endsWith("/Art/Icons/Coin.svg"));
    icon->setProperty("asset", "Art/Icons/Gem");
    EXPECT_TRUE(shown().endsWith("/Art/Icons/Gem.svg"));
    icon->setProperty("isHero", true);
    EXPECT_TRUE(shown().endsWith("/Art/Icons/Gem_Large.svg"));
    // This asset is a layout, so the picture's name differs from the asset's.
    icon->setProperty("asset", "UI/Kit/LanternGlow");
    EXPECT_TRUE(shown().endsWith("/Art/Board/Glow.svg"));
    // The earlier child must not stay behind when the new asset is missing; the error was
    // announced at the top.
    icon->setProperty("asset", "Art/Icons/NoSuchIcon");
    EXPECT_EQ(shown(), "");
}
