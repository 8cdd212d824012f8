/*
 * Runs commands against a sample game through Execute, then reads the player's record back, so the
 * checks cover the lasting effect of a command as well as its result. Time comes from the game's
 * own clock, which the first test moves by hand. Each test starts from a fresh game, and inside a
 * test the order matters because later totals build on earlier commands.
 */
#include "commands/session/session_commands.h"

#include "commands/run_command.h"
#include "commands/session/admin_command.h"
#include "commands/session/complete_ftue_script_command.h"
#include "content/templates/known_ets.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Session, BanksPlayTimeOnceAndNeverBackwards) {
    SampleGame game;
    const schema::Player& record = game.player->Record();
    Execute(game, BankSessionTimeCommand::Create());
    EXPECT_EQ(record.session_seconds(), 0);  // none has begun

    Execute(game, StartSessionCommand::Create());
    // 90.9 seconds are played in all and 90 must be stored, so the fraction is dropped; rounding
    // would give 91.
    for (const double played : {60.9, 30.0}) {
        game.clock.Advance(played);
        Execute(game, BankSessionTimeCommand::Create());
    }
    EXPECT_EQ(record.session_seconds(), 90);

    // Now the clock stands a day before the last banking. The negative span must not be taken off
    // the 90 seconds.
    game.clock.SetDate(game.Now() - std::chrono::hours(24));
    Execute(game, BankSessionTimeCommand::Create());
    EXPECT_EQ(record.session_seconds(), 90);
}

TEST(CompleteFTUEScript, RewardsATutorialOnce) {
    SampleGame game;
    const schema::EntityTemplate& script = game.content->Add(70000, "e_tutorial", R"(uxscript {
        completion_grants { grant_type: ResourceGrant grant_subject_id: 53035 grant_amount: 3 }
        on_complete_other_ux_scripts_to_complete_etids: [70001, 53226] on_complete_flags: "taught" })");

    // The repeat must succeed too, yet the player ends with 3 of the currency and not 6.
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(Execute(game, CompleteFTUEScriptCommand::Create(script))->successful());

    EXPECT_EQ(game.player->GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), false), 3);
    EXPECT_TRUE(game.player->IsUXScriptComplete(70000));
    EXPECT_TRUE(game.player->IsUXScriptComplete(KnownETs::FirstStageEtid));
    EXPECT_FALSE(game.player->IsUXScriptComplete(70001));  // content has no such template
    EXPECT_EQ(game.player->GetFlag("taught"), 1);

    // A template of another kind is refused with an error that ends in its id.
    const auto wrong =
        CompleteFTUEScriptCommand::Create(*game.content->GetEntityTemplateById(KnownETs::Coins));
    EXPECT_EQ(Execute(game, wrong)->error_message(), "Entity template wasn't a ux script 49774");
}

TEST(Admin, SetsResourcesOfEitherWallet) {
    SampleGame game;
    Player& player = *game.player;
    for (const std::int32_t etid : {KnownETs::Coins, KnownETs::PremiumCurrency}) {
        Execute(game, AdminCommand::SetResource(etid, 5));
        EXPECT_EQ(player.GetResourceValue(etid, game.Now(), false), 5);
        Execute(game, AdminCommand::GrantResource(etid, 2));
        EXPECT_EQ(player.GetResourceValue(etid, game.Now(), false), 7);
        Execute(game, AdminCommand::ZeroResource(etid));
        EXPECT_EQ(player.GetResourceValue(etid, game.Now(), false), 0);
    }
    Execute(game, AdminCommand::ForcePlacedTowers(schema::Poison, 0, schema::Normal, 1));
    EXPECT_EQ(player.GetTowerStateById("7_1")->tower_etid(), SampleContent::RareTower);
}
