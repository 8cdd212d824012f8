/*
 * Checks what the attribution service and the crash reporter learn from the game, and what the
 * game makes of an attribution. An attribution set on the desktop form travels through the adjust
 * manager to analytics, to the player's record and to the rules on incentivized networks.
 * Milestones go the other way, from waves and ad revenue to the service's journal. The crash tests
 * read the report that was sent, and one lets a process die to see that its exception is told
 * first.
 */
#include <csignal>
#include <iostream>
#include <limits>
#include <nlohmann/json.hpp>
#include <thread>

#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "analytics/bug_snag_manager.h"
#include "platform/analytics/desktop_analytics.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "platform/crashes/desktop_crash_reporter.h"
#include "play/game_test.h"
#include "player/player.h"
#include "player/player_surroundings.h"
#include "player/rules/spending.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using AttributionTest = GameTest;

static DesktopAttributionSdk& Service() { return DesktopForm<DesktopAttributionSdk>(); }
// The journal holds events under their keys, not under their readable names, so the name has to go
// through the same mapping that the manager offers.
static int Tracked(const char* event) { return Service().Journal.Count(AdjustManager::GetEventKey(event)); }

TEST(Attribution, KnowsTheCostOfAnInstallOnlyInDollars) {
    struct Case {
        std::optional<double> amount;
        const char* currency;
        int pennies;
    };
    // The result is in cents, 1.75 dollars giving 175. Another currency or a missing amount gives
    // -1 for an unknown cost, while an infinite amount gives 0, so the two cases must be kept
    // apart.
    for (const Case& c : {Case{1.75, "USD", 175}, Case{2.99, "USD", 299}, Case{2.99, "EUR", -1},
                          Case{{}, "USD", -1}, Case{std::numeric_limits<double>::infinity(), "USD", 0}}) {
        Service().Known = AdjustAttribution{.costAmount = c.amount, .costCurrency = c.currency};
        // A new manager for each case, as the known attribution is read after Init and the one
        // before must not show through.
        AdjustManager adjust;
        adjust.Init();
        EXPECT_EQ(adjust.GetCPIPennies(), c.pennies);
    }
}

TEST_F(AttributionTest, PassesANewAttributionOnToAnalyticsThePlayerAndTheRules) {
    // Split at its commas, this text also yields empty markers. An empty text is contained in any
    // name, so without a special rule they would mark every network as incentivized.
    SetBackend({.remoteConfig = R"({"incent_networks": {"stringVal": "Pays,,Bribes,"}})"});
    Open();
    EXPECT_EQ(Tracked("load_start"), 1);
    EXPECT_EQ(Tracked("load_complete"), 1);
    EXPECT_EQ(PlayerSurroundings::Current().GetAttribution().network, "Unknown");

    Service().Attribute({.network = "Posters",
                         .campaign = "Autumn",
                         .clickLabel = "owl",
                         .costAmount = 0.5,
                         .costCurrency = "USD"});
    Step(2);

    auto& analytics = DesktopForm<DesktopMobileAnalytics>();
    EXPECT_EQ(analytics.Journal.All("adjust_attribution_changed").at(0)["ad_campaign"], "Autumn");
    EXPECT_EQ(analytics.UserProperties["adjust_cpi_pennies"], "50");
    EXPECT_EQ(ActivePlayer().Record().adjust_attribution_label(), "owl");
    EXPECT_EQ(ActivePlayer().GetCounterValue("ADID_Logged"), 1);
    EXPECT_FALSE(PlayerSurroundings::Current().GetAttribution().isIncentivized)
        << "an empty marker fits nothing";

    // The marker "Pays" is found in the middle of this name, so the network counts as incentivized
    // from the next start on.
    Service().Known->network = "It Pays Well";
    Restart();
    EXPECT_TRUE(PlayerSurroundings::Current().GetAttribution().isIncentivized);
    EXPECT_EQ(analytics.Journal.Count("adjust_attribution_changed"), 1u) << "a known one is not told again";
}

TEST_F(AttributionTest, ReportsEachMilestoneOnceInAPlayersLife) {
    Open();
    Stats::LogWaveWon(true, 10);
    Stats::LogWaveWon(true, 10);
    Stats::LogWaveWon(false, 60);
    Stats::LogWaveLost(true, 20);
    Stats::LogStageCompleted(1);
    // The sums are 0.4, 1.1 and 1.6 dollars. In steps of 50 cents that is no milestone, then two,
    // then one more, which makes the three expected below, while the unique event is sent once.
    TrackAdsRevenue(ActivePlayer(), 0.4, "USD");
    EXPECT_EQ(Tracked("ad_rev_milestone"), 0);
    TrackAdsRevenue(ActivePlayer(), 0.7, "USD");
    TrackAdsRevenue(ActivePlayer(), 0.5, "USD");

    // Of the waves, 10 was won twice but is told once, and 20 was lost and isn't told at all. The
    // three wins still make three level_complete events, so these are counted each time.
    for (const auto& [event, times] : std::map<const char*, int>{{"wave_completed_10", 1},
                                                                 {"wave_completed_20", 0},
                                                                 {"wave_completed_60", 0},
                                                                 {"boss_completed_2", 1},
                                                                 {"stage_completed_1", 1},
                                                                 {"level_complete", 3},
                                                                 {"ad_rev_milestone", 3},
                                                                 {"ad_rev_50_cents_unique", 1}})
        EXPECT_EQ(Tracked(event), times) << event;
    EXPECT_EQ(ActivePlayer().GetFlag("bosses_killed"), 2);
    EXPECT_EQ(DesktopForm<DesktopMobileAnalytics>().Journal.Count("wave_completed_10"), 1u);
}

using CrashReportTest = GameTest;

TEST_F(CrashReportTest, SaysWhoPlayedAndWhatCameBefore) {
    Open();
    ServiceLocator::Analytics->LogInterstitial("wave_end");
    ServiceLocator::BugSnag->Notify();

    const SdkJournal& journal = DesktopForm<DesktopCrashReporter>().Journal;
    const Json report = journal.All("report").at(0);
    EXPECT_EQ(journal.All("start").at(0)["stage"], "release");
    EXPECT_EQ(report["breadcrumbs"], Json::array({"Interstitial Video Began - wave_end"}));
    EXPECT_EQ(report["user"]["id"], std::to_string(ActivePlayer().Id()));
    EXPECT_EQ(report["user"]["email"], "none");
    EXPECT_EQ(report["account"]["country"], "United States");

    ExpectError("Failed to deserialize offline settings");
    // None of these turns the reporter on: no text, broken text, an array, an object without the
    // section, and a section that says no. Init must refuse each one, and a later Notify must send
    // nothing, which leaves the count at the one report from before.
    for (const char* settings : {"", "{", "[]", "{}", R"({"BugSnag": {"Enabled": false}})"}) {
        BugSnagManager off;
        EXPECT_FALSE(off.Init(settings)) << settings;
        off.Notify();
    }
    EXPECT_EQ(journal.Count("report"), 1u);
}

TEST(CrashReportDeathTest, TellsOfAnExceptionThatNobodyCatchesAndStillEnds) {
    // In this style the death test's child runs the test program anew instead of going on from a
    // plain fork, which matters because a thread is started in it.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto crash = [] {
        CrashReporter::Current().Start({.detectsErrors = true, .beforeSend = [](CrashReport& report) {
                                            // Written to the error stream because that is what
                                            // EXPECT_EXIT compares with its pattern.
                                            std::cerr << "reported " << report.message << " handled "
                                                      << report.isHandled;
                                            return true;
                                        }});
        // An exception that leaves a thread's function ends the process through std::terminate,
        // and join can't catch it. The report must be sent on that way, and the process must still
        // end with SIGABRT.
        std::thread([] { throw std::runtime_error("the roof fell in"); }).join();
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "reported the roof fell in handled 0");
}
