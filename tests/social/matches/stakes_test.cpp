/*
 * These tests play matches for gems between the active player and Bob and compare the balance
 * before the buy-in with the balance after settlement. Bob's side is posted straight to the
 * backend, while the player's side runs through the game's own managers. SetBackend decides which
 * requests or replies get lost, so it has to be called before the traffic it should hit. The final
 * balance is read after WaitForSettlement, since the gems are settled some time after the match
 * has ended.
 */
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "player/features/high_stakes.h"
#include "player/grant_context.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"
#include "social/matches/game_stakes_manager.h"
#include "social/matches/match_test.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

class StakesTest : public MatchTest {
protected:
    // The game must be open first, because Give and Table both reach for the active player.
    StakesTest() {
        Open();
        Give(100);
        buyIn = Table(0).buy_in();
        prize = Table(0).reward_amount();
    }

    const schema::StakesTableComponent& Table(int index) {
        return ComponentsOf(ActivePlayer(), ActivePlayer().Tuning().available_table_stakes(index))
            .table_stakes();
    }

    void Give(int gems) {
        ActivePlayer().GrantResource(KnownETs::PremiumCurrency, gems, GameTime::Now(),
                                     GrantContextType::WinStakesMatch);
    }

    void BobDeposits() { BobPosts("DepositStakes", {{"StakeDepositAmount", buyIn}}); }
    void BobEnds(std::int64_t winner) { BobPosts("CompleteMatch", {{"WinningPlayer", winner}}); }
    // Waits on the player's own record, not on the backend's view. A match that has no entry there
    // yet counts as unsettled.
    void WaitForSettlement() {
        WaitUntil([&] {
            const auto* books = GetMatchState(ActivePlayer().Record().high_stakes(), matchId);
            return books && books->did_conclude();
        });
    }

    int buyIn, prize;
};

}

TEST_F(StakesTest, EachEndLeavesTheRightGems) {
    enum class End { Won, Lost, Drawn, Conceded };
    struct Case {
        const char* name;
        bool bobDeposits;
        End end;
        int gain;
    };
    // With a buy-in of 20 and a prize of 36, winning gains 16 and losing costs 20. A draw returns
    // the buy-in, and so does any end of a match in which Bob never deposited, even conceding.
    for (const Case& c : {Case{"won", true, End::Won, prize - buyIn}, Case{"lost", true, End::Lost, -buyIn},
                          Case{"drawn", true, End::Drawn, 0}, Case{"conceded", true, End::Conceded, -buyIn},
                          Case{"won against nothing", false, End::Won, 0},
                          Case{"conceded against nothing", false, End::Conceded, 0}}) {
        SCOPED_TRACE(c.name);
        // Read anew for each case, because all cases share one account and the balance carries
        // over.
        const int before = Gems();
        MeetBob(buyIn);
        EXPECT_EQ(Gems(), before - buyIn);
        if (c.bobDeposits) BobDeposits();
        if (c.end == End::Conceded) TaskExtensions::WrapErrors(Matches().ConcedeMatch(Current(), true, true));
        else BobEnds(c.end == End::Won ? Me() : c.end == End::Lost ? Bob().Id() : 0);
        WaitForSettlement();
        EXPECT_EQ(Gems(), before + c.gain);
    }
    // Opening the game again must not settle the finished matches a second time.
    const int settled = Gems();
    Restart();
    EXPECT_EQ(Gems(), settled);
}

TEST_F(StakesTest, WhoCannotPayPlaysForNothing) {
    // The grant may be negative: with 100 gems and a buy-in of 20 it is 20 - 1 - 100 = -81, which
    // leaves 19.
    Give(buyIn - 1 - Gems());
    ExpectError("less than the required stakes amount");
    MeetBob(buyIn);
    BobDeposits();
    BobEnds(0);
    WaitForSettlement();
    EXPECT_EQ(Gems(), buyIn - 1);
}

TEST_F(StakesTest, ADepositThatIsCutOffCountsOnce) {
    AllowError("HttpRequestManager");
    // In the first round the service never hears of the deposit, in the second it takes it but the
    // game isn't told. Both must cost one buy-in and pay one prize.
    for (const Sandbox::Behaviour& line :
         {Sandbox::Behaviour{.losesRequestsOf = "/Social/Match/DepositStakes"},
          Sandbox::Behaviour{.losesRepliesOf = "/Social/Match/DepositStakes"}}) {
        const int before = Gems();
        SetBackend(line);
        MeetBob(buyIn);
        Step(1);
        SetBackend({});
        BobDeposits();
        BobEnds(Me());
        WaitForSettlement();
        EXPECT_EQ(Gems(), before - buyIn + prize);
    }
}

TEST_F(StakesTest, ADepositThatTheServiceRefusesComesBack) {
    AllowError("HttpRequestManager");
    const int before = Gems();
    SetBackend({.losesRequestsOf = "/Social/Match/DepositStakes"});
    MeetBob(buyIn);
    BobEnds(Me());
    WaitUntil([&] { return Current()->IsComplete(); });
    Step(5);
    ASSERT_EQ(Gems(), before - buyIn) << "while the service might still take it";

    SetBackend({});
    // The first table's buy-in was taken, so an amount from the second table gets the repeated
    // deposit refused. Only such a refusal settles that the gems can go back.
    Current()->stakesAmount = Table(1).buy_in();  // which the service won't take for this match
    Finish(ServiceLocator::GameStakes->SynchronizeAllMatches());
    WaitForSettlement();
    EXPECT_EQ(Gems(), before);
}

TEST_F(StakesTest, AnEndThatIsAnsweredTooLateIsStillPaid) {
    const int before = Gems();
    MeetBob(buyIn);
    BobDeposits();
    ExpectError("Complete match timed out");
    auto ending = Matches().CompleteMatch(Current(), After(Me(), 1), {.winningPlayer = Me()});
    // The clock jumps past the time limit before a frame can deliver the delayed winner, so the
    // call reports a timeout although the match does end.
    Clock().Advance(15.1);
    AdvanceFrame();
    EXPECT_TRUE(Finish(std::move(ending)).didTimeOut);
    WaitForSettlement();
    EXPECT_EQ(Gems(), before - buyIn + prize);
}

// A kill takes the game back to its last save, which may lie before the buy-in.
TEST_F(StakesTest, AKillBeforeTheSettlementNeitherLosesNorGivesGems) {
    AllowError("HttpRequestManager");
    for (const bool wasBuyInSaved : {true, false}) {
        SCOPED_TRACE(wasBuyInSaved);
        const int before = Gems();
        const schema::Player earlier = ActivePlayer().Record();
        MeetBob(buyIn);
        // Keeps the game from learning of the end before the restart, which the balance check
        // below confirms.
        SetBackend({.losesRequestsOf = "/Social/Match/RefreshMatches"});
        BobDeposits();
        BobEnds(Me());
        PassTime(2s);
        Step(1);
        ASSERT_EQ(Gems(), before - buyIn);
        // Puts back the copy made before the match, as if the buy-in had never been saved. The
        // expected balance stays the same, so the buy-in must be charged after all.
        if (!wasBuyInSaved) ActivePlayer().Record() = earlier;
        Restart();
        SetBackend({});
        WaitForSettlement();
        EXPECT_EQ(Gems(), before - buyIn + prize);
    }
}

TEST_F(StakesTest, ComeBackFromAMatchThatNobodyJoins) {
    const int before = Gems();
    // MeetBob isn't used here, so the id that WaitForSettlement looks up has to be set by hand.
    matchId = Finish(Matches().BeginNewMatch({.stakes = buyIn}))->uniqueId;
    EXPECT_EQ(Gems(), before - buyIn);
    Close();
    PassTime(81h);
    Open();
    WaitForSettlement();
    EXPECT_EQ(Gems(), before);
}
