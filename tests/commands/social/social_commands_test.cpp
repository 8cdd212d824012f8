/*
 * Sends social commands to a game and compares the error text, the resources held and the player's
 * record afterwards. Send answers with an empty text on success, while Execute gives the whole
 * result, from which grants can be read. Much of it repeats a command on purpose: a repeat has to
 * succeed without paying or charging twice. The tests of help requests also rebuild the service's
 * signature with SignHelp, so they depend on the same settings as the commands do.
 */
#include <QString>
#include <gtest/gtest.h>

#include "commands/pipeline/command_result.h"
#include "commands/social/event_reward_commands.h"
#include "commands/social/league_commands.h"
#include "commands/social/match_commands.h"
#include "commands/social/team_commands.h"
#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "player/features/high_stakes.h"
#include "player/features/match_game_state.h"
#include "player/meta_game.h"
#include "player/rules/grant_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/log_recorder.h"
#include "schema/player/match_game_state.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

TEST(LeagueBooster, RisesATierAtATimeForCoinsOrAVideo) {
    MetaGame game;
    const auto activate = [&](bool didWatchVideo) {
        return game.Send(ActivateLeagueBoosterCommand::Create(didWatchVideo));
    };
    EXPECT_EQ(activate(true), "");
    EXPECT_EQ(game.Held(G::Coins), 100);
    // The flag is accepted but does not make this tier free: the coins fall from 100 to 0.
    EXPECT_EQ(activate(true), "") << "the second tier takes no video";
    EXPECT_EQ(game.Held(G::Coins), 0);
    EXPECT_EQ(game.player->Record().league_booster().multiplier_percent(), 50);
    EXPECT_EQ(activate(true), "cannot activate league booster, tier out of bounds index:2 for count:2");
    // After 300 seconds the booster is back at tier 0. Without a video that tier costs coins, and
    // none are left.
    game.clock.Advance(300);
    EXPECT_EQ(activate(false), "cannot activate league booster tier 0 not enough coins");
}

TEST(SocialRewards, ArePaidOnceHoweverOftenTheyAreSent) {
    MetaGame game;
    const GrantList hammer = MakeResourceGrants(G::Hammers, 1);
    // Six claims of one hammer each leave three, which is the number of different thresholds above
    // zero: 1, 3 and 2.
    for (const std::int32_t threshold : {1, 3, 2, 3, -1, 0})
        game.Send(LogEventRewardClaimedCommand::Create(5, hammer, threshold));
    EXPECT_EQ(game.Held(G::Hammers), 3);
    // The first round pays 10 twice, which takes 3 hammers to 23. The second asks for 500 under
    // the same ids and pays nothing, and the league claim still answers with the 10 it granted
    // before.
    for (const std::int32_t amount : {10, 500}) {
        game.Send(MarkMOTDRewardedCommand::Create(5, MakeResourceGrants(G::Hammers, amount)));
        const GrantList answered = GetGrants(Execute(
            game, ClaimLeagueRewardsCommand::Create(1, 4, "", MakeResourceGrants(G::Hammers, amount))));
        EXPECT_EQ(answered.at(0).grant_amount(), 10);
    }
    EXPECT_EQ(game.Held(G::Hammers), 23);
}

TEST(StakesMatch, TakesAndPaysGemsOnce) {
    MetaGame game;
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(game.Send(DepositTableStakesCommand::Create("first", G::Table)), "");
    // The match already has its stake, so the 999 must not replace it; 20 is read back below.
    game.Send(InitializeHighStakesMatchCommand::Create("first", G::Table, 999));
    EXPECT_EQ(game.Held(G::Gems), 0);
    EXPECT_EQ(game.Send(DepositTableStakesCommand::Create("second", G::Table)),
              "Failed to buy in, player didn't have enough gems");
    // One payment of 36 is expected from three conclusions. The second is a repeat, and the third
    // belongs to a match whose buy-in failed; both succeed without paying.
    for (const char* match : {"first", "first", "second"})
        EXPECT_EQ(game.Send(ConcludeStakesMatchCommand::Create(match, G::Table, true, "won", 36, true)), "");
    EXPECT_EQ(game.Held(G::Gems), 36);

    const schema::HighStakesState& stakes = game.player->Record().high_stakes();
    EXPECT_EQ(GetMatchState(stakes, "first")->stakes_amount(), 20);
    // Each number serves as a new match id. After these the trail has 200 lines and still begins
    // with the first buy-in.
    for (int i = 0; i < 198; ++i) game.Send(InitializeHighStakesMatchCommand::Create(Text(i), G::Table, 20));
    EXPECT_EQ(stakes.audit_trail_size(), 200);
    EXPECT_EQ(stakes.audit_trail(0), "01/01/2026 00:00:00 - Bought into match first - for gems 20");
}

TEST(MatchGameState, ScoresTurnsForThePlayerOrTheBot) {
    schema::MatchGameState state;
    // Adding 9 again must not create a third player.
    for (const std::int64_t id : {9, 7, 9}) AddPlayer(state, id);
    SubmitTurn(state, 7, 30, false);
    EXPECT_EQ(GetWinningPlayer(state), 7);
    // With true the points count against player 7. At 30 to 30 nobody wins, which reads as 0, and
    // one more point makes it 31 to 30 for player 9.
    SubmitTurn(state, 7, 30, true);
    EXPECT_EQ(GetWinningPlayer(state), 0);
    SubmitTurn(state, 7, 1, true);
    EXPECT_EQ(GetWinningPlayer(state), 9);
    EXPECT_EQ(state.players_size(), 2);
    EXPECT_EQ(state.turns_size(), 3);
}

// By the service, for a reward of five hammers.
static const std::string HelpPayload =
    R"({"Grants": [{"grantType": "ResourceGrant", "grantSubjectId": "e_hammers", "grantAmount": 5}]})";

// The digest covers payload, shared text and request, joined by dashes in this order. The request
// part itself reads id, owner and clicker, as in "r1-9-7", so a signature fits one payload, one
// request and one pair of players.
static std::string SignHelp(const std::string& payload, const std::string& request) {
    return HashUtils::CreateMD5(Text(payload, "-", Settings::Current().helpIntegrityText, "-", request));
}

TEST(HelpRequests, PayOnlyWhatTheServiceSignedForThesePlayers) {
    MetaGame game;  // player 7
    const LogRecorder log;
    const std::string& secret = Settings::Current().helpIntegrityText;
    const std::string& payload = HelpPayload;
    // A refused reward is still a successful command, so the grants are what tells the two apart.
    const auto pays = [&](const PlayerCommand& command) {
        const PlayerCommandResult result = Execute(game, command);
        EXPECT_TRUE(Succeeded(result));
        return !GetGrants(result).empty();
    };
    const std::string helped = SignHelp(payload, "r1-9-7");  // request, owner, clicker
    // One added space is enough to make the signature unfit.
    EXPECT_FALSE(pays(RecordRequestClickedCommand::Create("r1", payload + " ", 9, helped)));
    // A claim is made by the owner, here player 7, so it needs "r1-7-9"; the signature for a click
    // by 7 does not fit. Request r2 below has the order right.
    EXPECT_FALSE(pays(RecordRequestClaimedCommand::Create("r1", payload, 9, helped)));
    // The signature is right here, but the payload is not JSON, so there is nothing to grant.
    EXPECT_FALSE(pays(RecordRequestClickedCommand::Create("r1", "{", 9, SignHelp("{", "r1-9-7"))));
    // The digest is accepted in small letters as well.
    EXPECT_TRUE(
        pays(RecordRequestClickedCommand::Create("r1", payload, 9, ToQt(helped).toLower().toStdString())));
    EXPECT_FALSE(pays(RecordRequestClickedCommand::Create("r1", payload, 9, helped)));
    EXPECT_TRUE(pays(RecordRequestClaimedCommand::Create("r2", payload, 9, SignHelp(payload, "r2-7-9"))));
    EXPECT_EQ(game.Held(G::Hammers), 10);
    // Besides the shared text, the log must not hold the digest that would have fitted the altered
    // payload of the first call.
    for (const LogRecorder::Line& line : log.lines)
        for (const std::string& untold : {secret, SignHelp(payload + " ", "r1-9-7")})
            EXPECT_EQ(line.message.find(untold), std::string::npos) << "a forger could sign with it";
}

// Two weeks of it, in the most active of teams.
TEST(HelpRequests, AreRememberedForAsLongAsAServiceListsThem) {
    MetaGame game;
    const auto help = [&](int id) {
        const std::string request = Text("r", id);
        game.Send(RecordRequestClickedCommand::Create(request, HelpPayload, 9,
                                                      SignHelp(HelpPayload, Text(request, "-9-7"))));
    };
    for (int id = 1; id <= 2000; ++id) help(id);
    // Checks ids 2000 down to 1476. The record keeps 600 requests, so the newest 525 fit with room
    // to spare.
    for (int id = 2000; id > 2000 - 525; --id) EXPECT_TRUE(HasHelpPaid(*game.player, Text("r", id), 9));
    EXPECT_EQ(game.player->Record().recent_requests_clicked_size(), 600);
}
