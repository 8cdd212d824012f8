/*
 * Buys decoration tasks with coins, world by world, and checks the scene, the gallery and the
 * rewards. The usual path is a tap on a task, its payment, the animation of its object and, after
 * the last one, the dialog that hands out the world's gems. Several tests write finished tasks
 * straight into the record to begin near the end of a world. Prices and rewards are read from the
 * content, so the tests hold when it is tuned.
 */
#include "content/templates/components.h"
#include "progression/decoration/task_manager.h"
#include "progression/decoration/task_world_object.h"
#include "progression/villager_test.h"
#include "schema/content/entity_template.pb.h"
#include "ui/base_scene.h"

namespace Zedoza::Game {

struct DecorationTest : VillagerTest {
    void EnterGarden() {
        EnterVillage();
        Tap("decorationButton");
        WaitForScene("DecorationScene");
    }
    void WaitForAnimations() {
        WaitUntil([] { return !ServiceLocator::UI->ActiveScene->IsBusy(); });
        Step(0.6);  // until the tasks that have come take taps
    }
    static std::int32_t IdOf(const Player& player, std::string_view name) {
        return player.GetEntityTemplateByNameThisIsExpensive(std::string(name))->entity_template_id();
    }
    // Marks tasks as done in the record only: no coins are spent and the world itself isn't marked
    // as finished. A test that wants that too has to add the world's id itself.
    static void CompleteAllBut(Player& player, std::string_view group, std::string_view open = "") {
        for (const std::int32_t task : ServiceLocator::Task->GetAllTasksInGroup(group))
            if (player.GetEntityTemplateName(task) != open) player.Record().add_completed_tasks(task);
    }
    int PriceOf(std::int32_t task) {
        return ComponentsOf(ActivePlayer(), task).task().required_items(0).amount();
    }
    int PriceOf(std::string_view task) { return PriceOf(IdOf(ActivePlayer(), task)); }
    // The index is the place in the sequence of worlds, counted from zero.
    int GemsForWorld(int index) {
        return GemsIn(ActivePlayer().Tuning().decoration_world_sequence(index).completion_rewards());
    }
};

TEST_F(DecorationTest, AWorldIsFinishedTaskByTaskAndLeadsToTheNext) {
    GivenWave(28, [this](Player& player) {
        int price = 0;
        for (const std::int32_t task : ServiceLocator::Task->GetAllTasksInGroup("lantern_garden"))
            price += PriceOf(task);
        // Tops the coins up to the exact price of the whole garden: if it cost 900 and the player
        // held 200, this would give 700. So the garden can be finished, and no task of the next
        // world can be paid for.
        Give(player, KnownETs::Coins, price - Held(KnownETs::Coins));
    });
    EnterGarden();
    EXPECT_TRUE(IsOnScreen("Rubble") && !IsOnScreen("Well"));
    EXPECT_TRUE(IsOnScreen("canCompleteIndicator") && IsOnScreen("worldReward"));
    Picture("GardenUntended");
    const int coins = Held(KnownETs::Coins), gems = Gems();

    // The second tap must neither pay again nor open the shop; the coins are checked against one
    // price once the animations are over.
    for (int tap = 0; tap < 2; ++tap) Tap(RowWith("tasks", "Mend the well"));
    EXPECT_EQ(TopDialog(), "") << "it is paid, so nobody needs the shop";
    WaitFor("Well");
    EXPECT_FALSE(IsOnScreen("Rubble")) << "it leaves before the well enters";
    WaitForAnimations();
    EXPECT_EQ(Held(KnownETs::Coins), coins - PriceOf("e_task_well"));
    EXPECT_TRUE(Shows("Give the well a roof", Row("tasks", 0)));

    // Several at once: the last two must not finish the world twice.
    for (const std::vector<int>& rows : {std::vector{0, 1, 2}, {0, 1, 2}, {1, 2}}) {
        // The well and then 3 + 3 + 2 taps make the nine tasks that the gallery shows as 9/9. The
        // round of two is the last, and what follows it is the closing dialog and not another list
        // of tasks.
        if (rows.size() == 2) Picture("GardenAlmostDone");
        for (const int row : rows) Tap(Row("tasks", row));
        if (rows.size() == 3) WaitForAnimations();
    }
    WaitForDialog("DecorationCompletedDialog");
    EXPECT_TRUE(Find("Beehive") && Find("LanternString") && !Find("marker"));
    EXPECT_FALSE(Find("worldReward")) << "it has just been paid";
    Picture("GardenCompleted");
    Tap("collectButton");
    WaitForAnimations();
    // The gems are compared after the whole world, so a second finish by the last two tasks would
    // show up here as too many.
    EXPECT_EQ(Gems(), gems + GemsForWorld(0));
    EXPECT_EQ(Read("worldName"), "Moonlit Pond");
    EXPECT_FALSE(IsOnScreen("canCompleteIndicator"));
    Picture("PondUntended");

    Tap("galleryButton");
    Picture("Gallery");
    for (int row = 0; const char* standing : {"completed", "active", "locked"})
        EXPECT_EQ(Row("worlds", row++)->property("standing").toString(), standing);
    EXPECT_TRUE(Shows("9/9", Row("worlds", 0)));
    EXPECT_TRUE(IsOnScreen("Wreck", Row("worlds", 1)));
    PressBack();
    Step();

    Tap(Row("tasks", 0));
    // The garden has used up the coins, so this tap leads to the shop.
    WaitForDialog("ShopDialog");
}

TEST_F(DecorationTest, AWorldThatIsFinishedUnderTheGalleryReadsSoThere) {
    GivenWave(28, [this](Player& player) {
        CompleteAllBut(player, "lantern_garden", "e_task_lantern_string");
        Give(player, KnownETs::Coins, PriceOf("e_task_lantern_string"));
    });
    EnterGarden();
    Tap(RowWith("tasks", "lanterns"));
    // Opened right after the last task is bought, so that the world is finished while the gallery
    // lies over it. The gallery has to be on top again after the collecting, with its rows brought
    // up to date.
    Tap("galleryButton");
    WaitForDialog("DecorationCompletedDialog");
    Tap("collectButton");
    Step();
    EXPECT_EQ(TopDialog(), "DecorationGalleryDialog");
    for (int row = 0; const char* standing : {"completed", "active", "locked"})
        EXPECT_EQ(Row("worlds", row++)->property("standing").toString(), standing);
    EXPECT_TRUE(IsOnScreen("Wreck", Row("worlds", 1)));
}

TEST_F(DecorationTest, ImpatientTapsBuyNoSecondTask) {
    GivenWave(28, [](Player& player) { Give(player, KnownETs::Coins, 2000); });
    EnterGarden();
    const int coins = Held(KnownETs::Coins);
    const auto tapPrice = [this] { Tap("priceButton", Row("tasks", 0)); };
    // Taps on until the new task has moved into the first row, as an impatient player would. The
    // tap that bought the well is among them.
    WaitUntil([&] {
        tapPrice();
        return Shows("Give the well a roof", Row("tasks", 0));
    });
    // 24 more taps fall on the new task while it doesn't take any yet. Row 1, which was there
    // before, is enabled all the while its new neighbour isn't.
    for (int frames = 24; frames > 0; --frames) tapPrice(), Step();
    EXPECT_EQ(Held(KnownETs::Coins), coins - PriceOf("e_task_well"));
    EXPECT_FALSE(IsEnabled("priceButton", Row("tasks", 0)));
    EXPECT_TRUE(IsEnabled("priceButton", Row("tasks", 1)));
    // The pause is over after this, so the same tap now buys the roof.
    Step(0.2);
    tapPrice();
    EXPECT_EQ(Held(KnownETs::Coins), coins - PriceOf("e_task_well") - PriceOf("e_task_well_roof"));
}

TEST_F(DecorationTest, AnObjectThatIsCalledBackWhileItLeavesKeepsNobodyWaiting) {
    GivenWave(28);
    EnterGarden();
    auto& rubble = dynamic_cast<TaskWorldObject&>(*Find("Rubble"));
    // Turns a transition into a task that can be asked whether it is ready. The transition is
    // taken by value and so lives in the coroutine for as long as it is awaited.
    const auto follow = [](ScreenTask transition) -> QCoro::Task<> { co_await transition; };
    const QCoro::Task<> leaving = follow(rubble.Hide(0));
    Step(0.1);
    EXPECT_FALSE(leaving.isReady());
    // Calls the object back in the middle of its leaving. Both waits have to end, or whoever
    // awaited the first would never go on, and the later call decides how the object looks.
    const QCoro::Task<> entering = follow(rubble.Show(0));
    WaitUntil([&] { return leaving.isReady() && entering.isReady(); });
    EXPECT_EQ(rubble.opacity(), 1);
}

TEST_F(DecorationTest, AWorldThatAnUpdatePutsBeforeAFinishedOneIsBuiltNext) {
    GivenWave(28, [](Player& player) {
        // The second world is finished in full while the first has no task done, as if the first
        // had been put in front later. The active world must be the unfinished one that comes
        // first in the sequence.
        CompleteAllBut(player, "moonlit_pond");
        player.Record().add_completed_decoration_worlds(IdOf(player, "e_moonlit_pond"));
    });
    EnterGarden();
    EXPECT_EQ(Read("worldName"), "Lantern Garden");
    Tap("galleryButton");
    for (int row = 0; const char* standing : {"active", "completed", "locked"})
        EXPECT_EQ(Row("worlds", row++)->property("standing").toString(), standing);
}

TEST_F(DecorationTest, AWorldThatWasLeftBeforeItsRewardPaysAtTheNextVisit) {
    GivenWave(28, [this](Player& player) {
        for (const std::string world : {"lantern_garden", "moonlit_pond"}) {
            CompleteAllBut(player, world);
            // Groups are named without the prefix and templates with it, so "moonlit_pond" becomes
            // "e_moonlit_pond".
            player.Record().add_completed_decoration_worlds(IdOf(player, "e_" + world));
        }
        CompleteAllBut(player, "winter_glade", "e_task_campfire");
        Give(player, KnownETs::Coins, PriceOf("e_task_campfire"));
    });
    EnterGarden();
    Picture("Glade");
    const int gems = Gems();
    Tap(RowWith("tasks", "campfire"));
    // Long enough for the purchase, but the game is closed before the reward is collected. Opening
    // it again pays nothing yet; the dialog comes with the next visit to the garden.
    Step(0.4);
    Close();
    Open();
    EXPECT_EQ(Gems(), gems);

    EnterGarden();
    WaitForDialog("DecorationCompletedDialog");
    Tap("collectButton");
    WaitForAnimations();
    EXPECT_TRUE(IsOnScreen("Campfire")) << "the last world stays";
    PressBack();
    WaitForScene("HomeScene");
    Tap("decorationButton");
    WaitForScene("DecorationScene");
    WaitForAnimations();
    // Checked after leaving and entering once more, so a reward that were paid at each visit would
    // show here.
    EXPECT_EQ(Gems(), gems + GemsForWorld(2));
}

}
