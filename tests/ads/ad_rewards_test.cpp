/*
 * Plays the game through its window to check what rewarded videos pay, on a ladder whose first
 * rung is free and on a scratch card. Payouts are measured as differences: before holds the purse
 * at the start, Gained gives what has come in since, and PrizeOf adds up from the templates what
 * the given rungs should pay. The fate of a video is chosen beforehand through ads.Showing. Some
 * tests leave, kill or restart the game in the middle of an advert and expect the reward to arrive
 * once.
 */
#include <QGuiApplication>
#include <QQuickItem>

#include "ads/advert_game.h"
#include "ads/rewards/ad_ladder_dialog.h"
#include "ads/rewards/ad_ladder_manager.h"
#include "ads/rewards/scratch_card_dialog.h"
#include "commands/ads/ad_reward_commands.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/ui_manager.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct AdRewards : AdvertGame {
    struct Purse {
        int gems = 0, hammers = 0, seeds = 0;
        bool operator==(const Purse&) const = default;
    };

    // While before is all zeros this gives the absolute holdings, which is how before itself is
    // filled. Later, 50 gems before and 65 now give 15.
    Purse Gained() {
        const auto amount = [&](int etid) {
            return ActivePlayer().GetResourceValue(etid, GameTime::Now(), false);
        };
        return {amount(KnownETs::PremiumCurrency) - before.gems,
                amount(KnownETs::UpgradeCurrency) - before.hammers,
                amount(ActivePlayer().GetLinkedEtid(KnownETs::MinMergeLevel)) - before.seeds};
    }
    const schema::AdLadderComponent& Ladder() {
        return ComponentsOf(ActivePlayer(), KnownETs::FeatureW2ELadder).ad_ladder();
    }
    // A rung may be listed twice and then counts twice, as after the ladder has started over.
    // Grants of anything but the purse's three resources are left out, so comparisons don't notice
    // them.
    Purse PrizeOf(const std::vector<int>& rungs) {
        const auto amount = [&](int etid) {
            int sum = 0;
            for (const int rung : rungs)
                for (const schema::Grant& grant : Ladder().tiers(rung).grants())
                    if (grant.grant_subject_id() == etid) sum += grant.grant_amount();
            return sum;
        };
        return {amount(KnownETs::PremiumCurrency), amount(KnownETs::UpgradeCurrency),
                amount(ActivePlayer().GetLinkedEtid(KnownETs::MinMergeLevel))};
    }
    void OpenInVillage(std::string_view button) {
        OpenAtWave(31);
        // Relies on before still being zero, so this method is for one call in a test; a second
        // would store a difference as the baseline.
        before = Gained();
        Tap("villageButton");
        WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
        WaitFor(button);
        Picture("VillageAdRewards");
        Tap(button);
        Step(0.5);
    }
    void Rub(double from, double to) {  // shares of the card's height
        const QQuickItem* foil = Find("scratchSurface");
        const auto at = [foil](double x, double y) {
            return foil->mapToScene({x * foil->width(), y * foil->height()}).toPoint();
        };
        // One stroke for each tenth of the height: from 0.05 to 0.5 that makes five, at 0.05, 0.15
        // and so on to 0.45. The frame between Move and Release lets the game see the finger while
        // it is still down.
        for (double y = from; y <= to; y += 0.1) {
            SendTouch(Touch::Press, at(0.02, y));
            SendTouch(Touch::Move, at(0.98, y));
            Step();
            SendTouch(Touch::Release, at(0.98, y));
        }
    }

    Purse before;
};

}

TEST_F(AdRewards, TheLadderIsClimbedRungByRungAndStartsOver) {
    OpenInVillage("adLadderButton");
    AdLadderDialog* dialog = nullptr;
    // Climbs the parents from an item inside the dialog, because the test needs the dialog itself
    // for clicks on rungs out of turn.
    for (QQuickItem* item = Find("ladderTimer"); !dialog; item = item->parentItem())
        dialog = qobject_cast<AdLadderDialog*>(item);
    EXPECT_EQ(Read("ladderTimer"), Text("A climb lasts ", Ladder().duration_seconds() / 3600, " h"));

    // Rung 3 is out of turn, and the later call repeats a rung already claimed. Neither may pay,
    // so the purse shows rung 0 exactly once.
    dialog->OnWatchAdClicked(3);
    Tap("claimButton");
    dialog->OnWatchAdClicked(0);  // a second tap on the free rung
    Step(0.2);
    EXPECT_EQ(Gained(), PrizeOf({0}));
    EXPECT_TRUE(ads.Shown.empty());

    // A video closed early pays nothing and leaves its rung to be claimed, which the loop below
    // does with rung 1.
    ads.Showing = Outcome::ClosedEarly;
    Tap("claimButton");
    WaitFor("okButton");
    Tap("okButton");
    EXPECT_EQ(Gained(), PrizeOf({0}));

    ads.Showing = Outcome::Watched;
    for (int rung = 1; rung < 5; ++rung) {
        Step(0.5);
        Tap("claimButton", Row("ladderTiers", rung));
        WaitUntil(
            [&] { return Find("grantedMark", Find("ladderTiers")->parentItem()) && !dialog->IsBusy(); });
        if (rung == 1) Step(3), Picture("AdLadder");
    }
    // There is no rung after 4, so this must neither pay nor show a video.
    dialog->OnWatchAdClicked(5);
    Step(0.5);
    EXPECT_EQ(Gained(), PrizeOf({0, 1, 2, 3, 4}));
    // One video closed early and four watched for rungs 1 to 4; the free rung showed none.
    EXPECT_EQ(ads.Shown.size(), 5u);
    EXPECT_FALSE(Find("claimButton"));

    std::vector<DateTime> reminders;
    ServiceLocator::AdLadders->ScheduleLocalNotifs(
        ActivePlayer(), [&](DateTime time, auto&&...) { reminders.push_back(time); });
    ASSERT_EQ(reminders.size(), 1u);
    // Stops two seconds short of the reminder, when the free rung must still be closed. The next
    // three seconds cross that moment, so the reminder is checked to be neither early nor late.
    PassTime(reminders[0] - GameTime::Now() - 2s);
    EXPECT_FALSE(
        ServiceLocator::AdLadders->IsFreeRewardAvailable(ActivePlayer(), KnownETs::FeatureW2ELadder));
    Step(3);
    EXPECT_TRUE(ServiceLocator::AdLadders->IsFreeRewardAvailable(ActivePlayer(), KnownETs::FeatureW2ELadder));
    Tap("claimButton", Row("ladderTiers", 0));
    EXPECT_EQ(Gained(), PrizeOf({0, 1, 2, 3, 4, 0}));
}

TEST_F(AdRewards, TheLadderPaysTheRungThatWasPromisedThoughItsDayEndsDuringTheVideo) {
    OpenInVillage("adLadderButton");
    for (int rung = 0; rung < 4; ++rung)
        PlayerCommand::Enqueue(ClaimAdLadderRewardCommand::Create(KnownETs::FeatureW2ELadder));
    Step(0.6);
    // Gained subtracts before, so it must be zero again for the next line to store absolute
    // holdings.
    before = {};
    before = Gained();
    // Leaves three seconds of the period, so that it runs out while the video is on screen.
    PassTime(*AdLadderManager::GetRestOfPeriod(ActivePlayer(), KnownETs::FeatureW2ELadder) - 3s);
    ads.Showing = Outcome::OnScreen;
    Tap("claimButton", Row("ladderTiers", 4));
    WaitUntil([&] { return Shows("Reward earned"); });
    Tap("closeAdButton");
    WaitFor("claimButton");
    EXPECT_EQ(Gained(), PrizeOf({4}));
    Step(0.6);
    Tap("claimButton", Row("ladderTiers", 0));
    EXPECT_EQ(Gained(), PrizeOf({4, 0})) << "the new day's free rung is left";
}

TEST_F(AdRewards, TheLadderPaysAnEarnedRungOnceHoweverTheGameIsLeft) {
    const auto leave = [] { emit qGuiApp->applicationStateChanged(Qt::ApplicationSuspended); };
    const auto comeBack = [] { emit qGuiApp->applicationStateChanged(Qt::ApplicationActive); };
    // Each of these is run with the reward earned but the advert not yet closed.
    const std::function<void()> departures[] = {
        [&] {  // the system needs the memory
            Kill();
            Open();
        },
        [&] {
            // After a minute away the advert is still there and the game still muted. Closing it
            // gives the sound back, and the restart that follows must not pay again.
            LeaveFor(60);
            EXPECT_TRUE(ServiceLocator::Sound->IsMuted() && IsVideoAdRunning());
            Tap("closeAdButton");
            WaitUntil([] { return !IsVideoAdRunning(); });
            EXPECT_FALSE(ServiceLocator::Sound->IsMuted());
            Restart();
        },
        [&] {
            leave();
            // The steps of an absence are spelled out here, so that an event reaches the window
            // after the clock has jumped and before the application is active again.
            Clock().Advance(1000);
            Window().OnFrame = [](double) {};
            QEvent any(QEvent::User);
            QCoreApplication::sendEvent(&Window(), &any);  // comes before the return is told
            Window().OnFrame = {};
            comeBack();
            Step();
            WaitForBattle();
        },
        [&] {
            Close();
            Open();
        },
    };
    OpenInVillage("adLadderButton");
    Tap("claimButton");
    ads.Showing = Outcome::OnScreen;
    // Rung 0 was claimed above for free, so the size of the list is the next rung: 1 for the first
    // departure, 4 for the last.
    std::vector<int> paidRungs{0};
    for (const auto& depart : departures) {
        const int rung = paidRungs.size();
        SCOPED_TRACE(rung);
        Step(0.6);
        Tap("claimButton", Row("ladderTiers", rung));
        WaitUntil([&] { return Shows("Reward earned"); });
        Step(0.1);
        Tap("adLinkButton");
        Step(0.1);
        depart();
        paidRungs.push_back(rung);
        // Compares the total of all rungs so far, so that an earlier rung paid again by a later
        // start would show too.
        EXPECT_EQ(Gained(), PrizeOf(paidRungs));
        while (!TopDialog().empty()) PressBack(), Step();  // the coins of an absence
        GoToVillage();
        WaitFor("adLadderButton");
        Tap("adLadderButton");
    }
}

// It tells of no reward, so being shown earns it.
TEST_F(AdRewards, AnInterstitialInAVideosPlacePaysHoweverTheGameIsLeft) {
    ads.Unanswered.clear();
    ads.RevenueByUnit["other-interstitial"] = 0.05;
    // Meant to put an interstitial in the video's place. The check of Kind in watch confirms that
    // it did, without which the test would say nothing about interstitials.
    SetBackend({.remoteConfig = R"({"house-interstitial_override": {"stringVal": "other-interstitial"}})"});
    OpenInVillage("adLadderButton");
    Tap("claimButton");
    ads.Showing = Outcome::OnScreen;
    const auto watch = [&](int rung) {
        Step(0.6);
        Tap("claimButton", Row("ladderTiers", rung));
        WaitFor("adLinkButton");
        Step(0.1);
        EXPECT_EQ(ads.Shown.back().Kind, AdKind::Interstitial);
    };
    // Rung 1 is left for 60 seconds, after which the advert still has to be closed; rung 2 for
    // 960, after which the battle is waited for instead. Both must pay.
    for (const std::vector<int>& paidRungs : {std::vector{0, 1}, {0, 1, 2}}) {
        const int rung = paidRungs.back();
        watch(rung);
        Tap("adLinkButton");
        Step(0.1);
        LeaveFor(rung == 1 ? 60 : 960);
        if (rung == 1) Tap("closeAdButton");
        else WaitForBattle();
        Step(0.1);
        EXPECT_EQ(Gained(), PrizeOf(paidRungs));
    }
    while (!TopDialog().empty()) PressBack(), Step();  // the coins of an absence
    GoToVillage();
    WaitFor("adLadderButton");
    Tap("adLadderButton");
    watch(3);
    // Killed with the interstitial still on screen: the reward for rung 3 has to be there at the
    // next start all the same.
    Kill();
    Open();
    EXPECT_EQ(Gained(), PrizeOf({0, 1, 2, 3}));
}

TEST_F(AdRewards, AScratchCardPaysAfterItsVideoWhatItsThreeAlikeShow) {
    OpenAtWave(31);
    before = Gained();
    TaskExtensions::WrapErrors(ScratchCardDialog::Display(KnownETs::FeatureScratchCard));
    Step(0.5);
    Picture("ScratchCardLocked");
    // Rubbing before the video must win nothing; the purse is still empty after the video that is
    // closed early.
    Rub(0.05, 1);
    ads.Showing = Outcome::ClosedEarly;
    Tap("scratchButton");
    Step(1.5);
    EXPECT_EQ(Gained(), Purse());

    ads.Showing = Outcome::Watched;
    Tap("scratchButton");
    WaitUntil([&] { return Shows("Rub all the foil away"); });
    // The prize is in the purse before any foil is gone. The rest of the test checks that the card
    // shows this very prize and that rubbing adds nothing to it.
    const Purse prize = Gained();
    EXPECT_FALSE(IsOnScreen("closeButton") || IsOnScreen("scratchButton"));
    Rub(0.05, 0.5);
    Picture("ScratchCardRubbed");
    EXPECT_FALSE(Find("winningPrize"));

    // Strokes from 0.55 to 0.95 complete the earlier ones, and only now may the winning cells be
    // marked.
    Rub(0.55, 1);
    const auto cells = Find("prizeGrid")->childItems();
    EXPECT_EQ(cells.size(), 9);
    EXPECT_EQ(std::ranges::count(cells, "winningPrize", &QObject::objectName), 3);
    // The sum gives the amount on the card whether gems or hammers were won.
    EXPECT_EQ(Read("winningPrize"), Text(prize.gems + prize.hammers));
    Picture("ScratchCardWon");
    WaitUntil([&] { return TopDialog().empty(); });
    EXPECT_EQ(Gained(), prize);
}
