#include "content/templates/components.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "player/features/daily_bonus_manager.h"
#include "progression/daily_bonus/daily_bonus_rv_ladder_dialog.h"
#include "progression/villager_test.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

struct DailyBonusTest : VillagerTest {
    // Asked anew at each use, because a new day changes the state behind it.
    const schema::DailyBonusRandomCardsPersistentState& Cards() {
        return DailyBonusManager::GetState(ActivePlayer(), KnownETs::MainDailyBonusEtid)->random_cards();
    }
    int CountFaces() {
        int faces = 0;
        for (int card = 0; card < CountRows("cards"); ++card) faces += IsOnScreen("face", Row("cards", card));
        return faces;
    }
    void OpenCards() {
        Tap("dailyCardsButton");
        Step(0.3);
    }
    // As a layout would that let any tile be pressed.
    void Select(int index) {
        QQuickItem* item = Find("rungs");
        while (!qobject_cast<BaseDialog*>(item)) item = item->parentItem();
        // Goes past the buttons, so the dialog itself has to deal with an index such as -1 or with
        // a rung whose turn hasn't come.
        qobject_cast<DailyBonusRvLadderDialog*>(item)->OnItemSelected(index);
        Step(0.3);
    }

    DesktopAdMediation& ads = DesktopForm<DesktopAdMediation>();
};

TEST_F(DailyBonusTest, TwoCardsADayAndTheSecondAfterAnAdvert) {
    ads.Unanswered = {AdKind::Banner, AdKind::MRec, AdKind::AppOpen};
    GivenWave(13);
    Step(0.6);
    EXPECT_TRUE(Find("villageButton")->property("isCalling").toBool());
    EnterVillage();
    Picture("VillageWithGifts");
    OpenCards();
    EXPECT_FALSE(IsOnScreen("closeButton"));
    Picture("DailyCards");

    // A copy, so that later picks and days can't change what is compared below.
    const schema::Grant first = Cards().first_card();
    const int before = Held(first.grant_subject_id());
    // Three taps for one pick: row 2 counts, row 0 comes right behind it and row 1 after the
    // result is out. The grant must arrive once and the second card must stay unclaimed.
    Tap(Row("cards", 2));
    Tap(Row("cards", 0));
    WaitFor("playAgainButton");
    Tap(Row("cards", 1));
    EXPECT_EQ(Held(first.grant_subject_id()), before + first.grant_amount());
    EXPECT_FALSE(Cards().second_card_claimed());
    Picture("DailyCardsPicked");
    const auto& bonus = ComponentsOf(ActivePlayer(), KnownETs::MainDailyBonusEtid).daily_bonus();
    // After a pick all the cards lie open, also those that weren't chosen.
    EXPECT_EQ(CountFaces(), bonus.random_cards().card_count());

    Tap("playAgainButton");
    // The cards are turned over again, and one face is left: the card picked first. The tap that
    // follows falls into the shuffle.
    WaitUntil([&] { return IsOnScreen("cards") && CountFaces() == 1; });
    Tap(Row("cards", 0));
    EXPECT_FALSE(Cards().second_card_claimed()) << "not during the shuffle";
    PressBack();
    WaitFor("pickSection");
    PressBack();
    EXPECT_TRUE(IsOnScreen("pickSection")) << "the advert was for a card";
    EXPECT_EQ(ads.Shown.size(), 1u);
    Tap(Row("cards", 2));
    EXPECT_FALSE(Cards().second_card_claimed()) << "not the first card again";
    Tap(Row("cards", 1));
    WaitFor("overSection");
    EXPECT_EQ(Cards().second_card_player_index(), 1);

    Tap("closeButton");
    Step();
    OpenCards();
    EXPECT_TRUE(IsOnScreen("overSection"));
    EXPECT_EQ(CountFaces(), 2);
    Tap(Row("cards", 0));
    Picture("DailyCardsOver");
    EXPECT_EQ(CountFaces(), 2) << "no third";

    PressBack();
    // Each change is counted from what the device's clock reads at that moment. Neither may start
    // a new day, whereas PassTime below does.
    for (const auto wrong : {30 * 24h, -30 * 24h}) {
        Clock().SetDate(Clock().UtcNow() + wrong);
        Step(0.6);
        EXPECT_FALSE(Find("dailyCardsButton")->property("isCalling").toBool()) << "by the device's date";
    }
    PassTime(24h);
    Step(0.6);
    EXPECT_TRUE(Find("dailyCardsButton")->property("isCalling").toBool());
    OpenCards();
    EXPECT_TRUE(IsOnScreen("pickSection"));
    EXPECT_EQ(CountFaces(), 0);
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(DailyBonusTest, WhoeverHasSubscribersRightsPicksAgainForFree) {
    // The right is written into the record before the game opens with it.
    GivenWave(13, [](Player& player) { player.Record().set_gratis_account(true); });
    EnterVillage();
    OpenCards();
    Tap(Row("cards", 0));
    WaitFor("playAgainButton");
    EXPECT_FALSE(IsOnScreen("closeButton"));
    Tap("playAgainButton");
    WaitFor("pickSection");
    // Here the dialog may be left before the second pick, as no advert was spent on it. It offers
    // the same pick again when it is reopened.
    PressBack();
    OpenCards();
    Tap("playAgainButton");
    WaitFor("pickSection");
    EXPECT_TRUE(ads.Shown.empty());

    Tap(Row("cards", 1));
    WaitFor("overSection");
    PassTime(24h);
    WaitFor("pickSection");  // the countdown has ended under the player's eyes
    EXPECT_EQ(CountFaces(), 0);
    Tap(Row("cards", 1));
    // The tap belongs to the new day: it claims the first card, and yesterday's second one no
    // longer counts.
    EXPECT_TRUE(Cards().first_card_claimed() && !Cards().second_card_claimed());
}

TEST_F(DailyBonusTest, TheLadderIsClimbedInOrderAndComesAnew) {
    GivenWave(13);
    EnterVillage();
    Tap("dailyLadderButton");
    Step(0.3);
    const schema::DailyBonusRvLadder& ladder =
        ComponentsOf(ActivePlayer(), KnownETs::DailyBonusRvLadder).daily_bonus().rv_ladder();
    const schema::Grant& gift = ladder.free_reward();
    const int before = Held(gift.grant_subject_id());
    Tap("freeButton");
    // Neither an index before the first rung nor a later rung may give anything or start an
    // advert; only the free gift has been paid.
    Select(-1);
    Select(2);
    EXPECT_EQ(Held(gift.grant_subject_id()), before + gift.grant_amount());
    EXPECT_TRUE(ads.Shown.empty());

    // Taken after the gift and before the first advert, over all rungs together. It is met only if
    // each rung pays once and the advert that was closed early pays nothing.
    const int gems = Gems() + GemsIn(ladder.rv_reward_ladder());
    const auto watch = [&](int rung) {
        const auto shown = ads.Shown.size();
        Tap("watchButton", Row("rungs", rung));
        // The advert has to be both counted and gone again, or the next tap would miss the rungs.
        WaitUntil([&] { return ads.Shown.size() > shown && IsOnScreen("rungs"); });
        Step(0.3);
    };
    ads.Showing = DesktopAdMediation::Outcome::ClosedEarly;
    watch(0);
    // An advert closed early doesn't set the timer going, and the same rung can be watched again.
    EXPECT_FALSE(IsOnScreen("rvLadderTimer"));
    ads.Showing = DesktopAdMediation::Outcome::Watched;
    watch(0);
    Step(3);
    Picture("DailyLadder");
    for (int rung = 1; rung < ladder.rv_reward_ladder_size(); ++rung) watch(rung);
    EXPECT_EQ(Gems(), gems);
    EXPECT_FALSE(IsOnScreen("watchButton"));

    // A minute beyond the 20 hours, so that the test doesn't stand on the very edge. The gift and
    // the first rung come back together.
    PassTime(20h + 1min);
    WaitFor("freeButton");
    EXPECT_TRUE(IsOnScreen("watchButton", Row("rungs", 0)));
}

}
