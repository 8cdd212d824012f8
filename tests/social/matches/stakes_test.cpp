#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "player/features/high_stakes.h"
#include "player/grant_context.h"
#include "runtime/clock/game_time.h"
#include "schema/player/player.pb.h"
#include "social/matches/game_stakes_manager.h"
#include "social/matches/match_test.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

constexpr int BuyIn = 10, Prize = 18;

class StakesTest : public MatchTest {
protected:
    StakesTest() {
        Open();
        Give(100);
    }

    void Give(int gems) {
        ActivePlayer().GrantResource(KnownETs::PremiumCurrency, gems, GameTime::Now(),
                                     GrantContextType::WinStakesMatch);
    }

    void BobDeposits() { BobPosts("DepositStakes", {{"StakeDepositAmount", BuyIn}}); }
    void BobEnds(std::int64_t winner) { BobPosts("CompleteMatch", {{"WinningPlayer", winner}}); }
    void WaitForSettlement() {
        WaitUntil([&] {
            const auto* books = GetMatchState(ActivePlayer().Record().high_stakes(), matchId);
            return books && books->did_conclude();
        });
    }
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
    for (const Case& c : {Case{"won", true, End::Won, Prize - BuyIn}, Case{"lost", true, End::Lost, -BuyIn},
                          Case{"drawn", true, End::Drawn, 0}, Case{"conceded", true, End::Conceded, -BuyIn},
                          Case{"won against nothing", false, End::Won, 0},
                          Case{"conceded against nothing", false, End::Conceded, 0}}) {
        SCOPED_TRACE(c.name);
        const int before = Gems();
        MeetBob(BuyIn);
        EXPECT_EQ(Gems(), before - BuyIn);
        if (c.bobDeposits) BobDeposits();
        if (c.end == End::Conceded) TaskExtensions::WrapErrors(Matches().ConcedeMatch(Current(), true, true));
        else BobEnds(c.end == End::Won ? Me() : c.end == End::Lost ? Bob().Id() : 0);
        WaitForSettlement();
        EXPECT_EQ(Gems(), before + c.gain);
    }
    const int settled = Gems();
    Restart();
    EXPECT_EQ(Gems(), settled);
}

TEST_F(StakesTest, WhoCannotPayPlaysForNothing) {
    Give(BuyIn - 1 - Gems());
    ExpectError("less than the required stakes amount");
    MeetBob(BuyIn);
    BobDeposits();
    BobEnds(0);
    WaitForSettlement();
    EXPECT_EQ(Gems(), BuyIn - 1);
}

TEST_F(StakesTest, ADepositThatIsCutOffCountsOnce) {
    AllowError("HttpRequestManager");
    for (const Sandbox::Behaviour& line :
         {Sandbox::Behaviour{.losesRequestsOf = "/Social/Match/DepositStakes"},
          Sandbox::Behaviour{.losesRepliesOf = "/Social/Match/DepositStakes"}}) {
        const int before = Gems();
        SetBackend(line);
        MeetBob(BuyIn);
        Step(1);
        SetBackend({});
        BobDeposits();
        BobEnds(Me());
        WaitForSettlement();
        EXPECT_EQ(Gems(), before - BuyIn + Prize);
    }
}

TEST_F(StakesTest, ADepositThatTheServiceRefusesComesBack) {
    AllowError("HttpRequestManager");
    const int before = Gems();
    SetBackend({.losesRequestsOf = "/Social/Match/DepositStakes"});
    MeetBob(BuyIn);
    BobEnds(Me());
    WaitUntil([&] { return Current()->IsComplete(); });
    Step(5);
    ASSERT_EQ(Gems(), before - BuyIn) << "while the service might still take it";

    SetBackend({});
    Current()->stakesAmount = 50;  // another table's, which the service won't take for this match
    Finish(ServiceLocator::GameStakes->SynchronizeAllMatches());
    WaitForSettlement();
    EXPECT_EQ(Gems(), before);
}

TEST_F(StakesTest, AnEndThatIsAnsweredTooLateIsStillPaid) {
    const int before = Gems();
    MeetBob(BuyIn);
    BobDeposits();
    ExpectError("Complete match timed out");
    auto ending = Matches().CompleteMatch(Current(), After(Me(), 1), {.winningPlayer = Me()});
    Clock().Advance(15.1);
    AdvanceFrame();
    EXPECT_TRUE(Finish(std::move(ending)).didTimeOut);
    WaitForSettlement();
    EXPECT_EQ(Gems(), before - BuyIn + Prize);
}

// A kill takes the game back to its last save, which may lie before the buy-in.
TEST_F(StakesTest, AKillBeforeTheSettlementNeitherLosesNorGivesGems) {
    AllowError("HttpRequestManager");
    for (const bool wasBuyInSaved : {true, false}) {
        SCOPED_TRACE(wasBuyInSaved);
        const int before = Gems();
        const schema::Player earlier = ActivePlayer().Record();
        MeetBob(BuyIn);
        SetBackend({.losesRequestsOf = "/Social/Match/RefreshMatches"});
        BobDeposits();
        BobEnds(Me());
        PassTime(2s);
        Step(1);
        ASSERT_EQ(Gems(), before - BuyIn);
        if (!wasBuyInSaved) ActivePlayer().Record() = earlier;
        Restart();
        SetBackend({});
        WaitForSettlement();
        EXPECT_EQ(Gems(), before - BuyIn + Prize);
    }
}

TEST_F(StakesTest, ComeBackFromAMatchThatNobodyJoins) {
    const int before = Gems();
    matchId = Finish(Matches().BeginNewMatch({.stakes = BuyIn}))->uniqueId;
    EXPECT_EQ(Gems(), before - BuyIn);
    Close();
    PassTime(81h);
    Open();
    WaitForSettlement();
    EXPECT_EQ(Gems(), before);
}
