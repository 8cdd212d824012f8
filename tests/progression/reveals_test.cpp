/*
 * Plays through the dialogs that reveal what a player has gained, a new level and an opened chest,
 * and reads their texts and tiles as shown on screen. The level test also follows the gem balance
 * across closing and a restart, so that a prize is neither paid early nor paid twice.
 */
#include "content/templates/components.h"
#include "progression/reveals/level_up_dialog.h"
#include "progression/villager_test.h"
#include "prompts/village_greeting.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

using RevealTest = VillagerTest;

TEST_F(RevealTest, ALevelUpPaysOnceAsItCloses) {
    GivenWave(7);
    const schema::LevelComponent& track =
        ComponentsOf(ActivePlayer(), KnownETs::FeaturePlayerLevel).level_config();
    // The list counts from zero, so entry 1 belongs to level 2. Its threshold is granted in full
    // and lifts the player by one level.
    Give(ActivePlayer(), track.xp_currency_id(), track.levels(1).threshold());
    const int gems = Gems(), prize = GemsIn(track.levels(1).rewards());
    // The level dialog comes with the village greeting, so the greeting has to be switched on
    // before the village is entered.
    VillageGreeting::IsSilent = false;
    EnterVillage();
    WaitForDialog("LevelUpDialog");
    EXPECT_EQ(Read("subheading"), "You are level 2");
    EXPECT_FALSE(IsEnabled("collectButton"));
    // The button is disabled at first, and a tap before this point would not collect anything.
    WaitUntil([&] { return IsEnabled("collectButton"); });
    Picture("LevelUp");
    EXPECT_EQ(Gems(), gems);

    Tap("collectButton");
    // A back press right after the tap is a second way to close the same dialog, and it must not
    // pay the prize again.
    PressBack();
    EXPECT_EQ(Gems(), gems + prize);
    Restart();
    EXPECT_EQ(Gems(), gems + prize);
    EXPECT_FALSE(LevelUpDialog::CheckAndPopLevelUp());
    ExpectError("no grants");
    // Nothing is left to claim, so this reports an error and opens no dialog.
    LevelUpDialog::Display(KnownETs::FeaturePlayerLevel);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(RevealTest, AChestShowsCoinsFirstAndEachKindOfGrantInItsOwnWay) {
    Open();
    GrantList grants;
    for (const auto& [type, subject] : {std::pair{schema::ExpiringResourceGrant, KnownETs::PremiumCurrency},
                                        {schema::ChestGrant, 0},
                                        {schema::ResourceGrant, KnownETs::Coins},
                                        {schema::RandomResourceGrant, KnownETs::UpgradeCurrency},
                                        {schema::DiscountedResourceGrant, KnownETs::Scrolls}}) {
        schema::Grant& grant = *grants.Add();
        grant.set_grant_type(type);
        grant.set_grant_subject_id(subject);
        // A discount reads its amount as a percentage, hence 25. The range of 3 to 9 shows only on
        // the random grant, and the 5400 seconds, as 90:00, only on the expiring and the
        // discounted one.
        grant.set_grant_amount(type == schema::DiscountedResourceGrant ? 25 : 1500);
        grant.set_min_amount(3);
        grant.set_max_amount(9);
        grant.set_expiring_seconds(5400);
    }
    int watched = 0;
    ChestOpenedDialogEC::DisplayWithWatchAgain(grants, [&] { ++watched; });
    Step(3);
    Picture("ChestReveal");
    // Five grants make four tiles, since the nested chest gets none. Coins move to the front
    // although they were added third, and the others keep their order.
    const char* tiles[] = {"Coins | ×1,500", "Gems | ×1,500 | 90:00", "Hammers | 3–9",
                           "Scrolls | 25% | 90:00"};
    ASSERT_EQ(CountRows("rewards"), std::ssize(tiles));
    for (int tile = 0; const char* text : tiles) EXPECT_EQ(Read("tile", Row("rewards", tile++)), text);

    // Watching again closes the dialog as well as calling back, once.
    Tap("watchAgainButton");
    Step();
    EXPECT_EQ(watched, 1);
    EXPECT_EQ(TopDialog(), "");
}

}
