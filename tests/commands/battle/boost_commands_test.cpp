/*
 * Runs the commands for boosters, power-ups, ad bags, upgrades and offline coins against a
 * SampleGame and checks what each one leaves behind. Execute returns a result with a success flag
 * and an error text, while the effects are read from the player: wallet, counters, cooldowns,
 * levels and raised events. Some tests reuse one game for several cases, so wallet entries are set
 * anew or the clock is moved on before the next command. Expected numbers rest on the prices,
 * slots and cooldowns of the sample content.
 */
#include "commands/battle/ad_bag_command.h"
#include "commands/battle/booster_commands.h"
#include "commands/battle/offline_coin_commands.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/run_command.h"
#include "common/numbers/big_double.h"
#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "player/record_values.h"
#include "player/saved_names.h"

using namespace Zedoza::Game;

// The tenth booster of the chain pays 9 gems and sets the counter back to 0, so the next chain
// starts from nothing.
TEST(ActivateBooster, RewardsEveryTenthOfAChain) {
    SampleGame game;
    Player& player = *game.player;
    game.content->Add(
        KnownETs::BoosterChainGrant, "e_booster_chain",
        "grant_list { grants { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 9 } }");
    const int gems = player.GetCash(game.Now());

    for (int i = 0; i < 10; ++i) {
        // Checked before each activation, so a reward that came too early would fail in the
        // following round.
        EXPECT_EQ(player.GetCash(game.Now()), gems);
        EXPECT_TRUE(Execute(game, ActivateBoosterCommand::Create(schema::BoosterTowers))->successful());
        // If this one counted as well, the chain would be full in the fifth round and the check on
        // gems would fail in the sixth.
        EXPECT_TRUE(Execute(game, ActivateBoosterCommand::Create(schema::BoosterAutoMerge))
                        ->successful());  // doesn't count
        // The earlier booster has to run out first. Without the wait the third activation would be
        // refused, as only two stack.
        game.clock.Advance(301);
    }
    EXPECT_EQ(player.GetCash(game.Now()), gems + 9);
    EXPECT_EQ(player.GetCounterValue(SavedCounters::BoosterChain), 0);
}

// The question and the command must agree: two activations in a row pass, and the third is refused
// with an error that names the booster.
TEST(ActivateBooster, RefusesMoreThanItsStacks) {
    SampleGame game;
    for (const bool isAllowed : {true, true, false}) {
        EXPECT_EQ(game.player->CanActiveBooster(schema::BoosterTowers), isAllowed);
        const auto result = Execute(game, ActivateBoosterCommand::Create(schema::BoosterTowers));
        EXPECT_EQ(result->error_message(), isAllowed ? "" : "Cannot active booster: Towers");
    }
}

TEST(ActivatePowerUp, CoolsItsSlotDown) {
    SampleGame game;
    Player& player = *game.player;
    // Gives the seconds left under a cooldown id. The ids follow the slot: 100 for slot 0, 101 for
    // slot 1, and 99 for a power-up that is in no slot.
    const auto cooldown = [&](int id) { return Zedoza::ToSeconds(player.GetCooldown(id) - game.Now()); };

    Execute(game, ActivatePowerUpCommand::Create(SampleContent::PowerUp));
    EXPECT_EQ(cooldown(99), 30);  // it sits in no slot

    Execute(game, SetPowerUpSlotCommand::Create(0, SampleContent::PowerUp));
    Execute(game, SetPowerUpSlotCommand::Create(1, SampleContent::PowerUp));  // there is one
    // The clock has not moved, so id 99 still has its 30 seconds to run. The slot's own cooldown
    // starts regardless of it.
    Execute(game, ActivatePowerUpCommand::Create(SampleContent::PowerUp));
    EXPECT_EQ(cooldown(100), 30);
    // Had the second slot command been obeyed, the cooldown would be running here instead.
    EXPECT_FALSE(player.IsCooldownActive(101));

    EXPECT_EQ(Execute(game, ActivatePowerUpCommand::Create(5))->error_message(),
              "Power up etid does not exist, etid: 5");
}

// Both effects carry the same growth modifier. At wave index 1 it doubles the time warp's 30
// seconds to 60, while the tower buff keeps its 30.
TEST(ActivatePowerUp, LetsOnlyATimeWarpCoolDownByTheWave) {
    SampleGame game;
    game.player->Record().set_cur_wave_index(1);
    constexpr std::int32_t effect = 70000;
    for (const auto& [type, seconds] :
         {std::pair("PathEffectTypeTimeWarp", 60.0), {"PathEffectTypeTowerBuff", 30.0}}) {
        SCOPED_TRACE(type);
        game.content->Add(effect, "e_effect", Zedoza::Text("path_effect { path_effect_type: ", type, " }"));
        game.content->Add(SampleContent::PowerUp, "e_power_up",
                          "power_up { power_up_type: PowerUpTypePathEffect cooldown: 30 path_effect { "
                          "path_effect_etid: 70000 } "
                          "modifiers { scaling_type: Exponential exp_exp_growth_param: 1 } }");
        Execute(game, ActivatePowerUpCommand::Create(SampleContent::PowerUp));
        // Both rounds share one game and no time passes between them, so the second activation
        // must replace the 60 seconds still left under id 99, not add to them.
        EXPECT_NEAR(Zedoza::ToSeconds(game.player->GetCooldown(99) - game.Now()), seconds, 0.001);
    }
}

TEST(AdBag, GivesWhatItHolds) {
    struct Case {
        const char* name;
        AdBagType type;
        int towers;
        int coins;
        int hammers;
        int mergeLevels;
    };
    // A bag of merge levels has nothing to raise without a tower, and an unknown type gives
    // nothing. Both still succeed and raise their event.
    for (const Case& c : {Case{"coins", AdBagType::Coins, 1, 2, 0, 0},
                          Case{"merge levels", AdBagType::MergeLevel, 1, 0, 0, 2},
                          Case{"merge levels without a tower", AdBagType::MergeLevel, 0, 0, 0, 0},
                          Case{"hammers", AdBagType::UpgradeCurrency, 1, 0, 2, 0},
                          Case{"nothing known", static_cast<AdBagType>(7), 1, 0, 0, 0}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        for (int i = 0; i < c.towers; ++i) player.CreateTower(1);
        // Coins are compared by difference, so the result does not depend on what the sample
        // player starts with.
        const int coins = player.GetCoins(game.Now());

        EXPECT_TRUE(Execute(game, AdBagCommand::Create(c.type, 12, 2.0))->successful());

        EXPECT_EQ(player.GetCoins(game.Now()) - coins, c.coins);
        EXPECT_EQ(player.GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), false), c.hammers);
        // The tower starts at merge level 1, so a bag of 2 levels brings it to 3. Without a tower
        // the highest level is 0.
        EXPECT_EQ(player.GetHighestTowerMergeLevel(), c.towers + c.mergeLevels);
        const schema::ModelEvent event = player.Events().TakeRaised().back();
        EXPECT_EQ(event.ad_bag().ad_bag_id(), 12);
        // The event names a tower only if one was raised.
        EXPECT_EQ(event.ad_bag().tower_id(), c.mergeLevels ? "7_0" : "");
    }
}

TEST(Upgrades, CostWhatTheyCostOrChangeNothing) {
    SampleGame game;
    Player& player = *game.player;
    const std::int32_t tower = KnownETs::FirstTowerEtid;
    struct Case {
        const char* name;
        std::int32_t etid;
        int level;
        int cards;
        const char* error;
    };
    // All cases share one player, so level, cards and upgrade currency are written again before
    // each. Only the second case may change anything: the others lack cards, are at the last level
    // or have no upgrade cost.
    for (const Case& c :
         {Case{"can't pay", tower, 1, 0, "Failed upgrading the level for 53019"},
          Case{"can pay", tower, 1, 100, ""}, Case{"last level", tower, 5, 100, "Upgrade level is maxed out"},
          Case{"nothing to upgrade", SampleContent::Enemy, 1, 100,
               "There is no UpgradeCost with the given etid 60040"}}) {
        SCOPED_TRACE(c.name);
        (*player.Record().mutable_upgrade_levels())[c.etid] = c.level;
        (*player.Record().mutable_wallet())[SampleContent::FirstTowerCard] = c.cards;
        (*player.Record().mutable_wallet())[KnownETs::UpgradeCurrency] = 100;

        EXPECT_EQ(Execute(game, UpgradeLevelCommand::Create(c.etid))->error_message(), c.error);

        // An empty error text stands for success and adds one level. The upgrade currency must
        // shrink in just the same case, so a refusal takes no part of the price.
        EXPECT_EQ(player.GetUpgradeLevel(c.etid), c.level + (c.error[0] == 0));
        EXPECT_EQ(player.GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), false) < 100,
                  c.error[0] == 0);
    }

    // The first star costs 2 scrolls, the second one 5.
    for (const auto& [scrolls, left] : {std::pair(1, 1), {2, 0}, {4, 4}, {5, 0}}) {
        (*player.Record().mutable_wallet())[KnownETs::Scrolls] = scrolls;
        // The order of the amounts matters, since the price of 5 applies only once the first star
        // is bought: 4 scrolls would have paid for that one. A refusal leaves all scrolls, so
        // nothing left means success.
        EXPECT_EQ(Execute(game, UpgradeClassCommand::Create(schema::Freeze))->successful(), left == 0);
        EXPECT_EQ(player.GetResourceValue(KnownETs::Scrolls, game.Now(), false), left);
    }
    EXPECT_EQ(player.GetTowerClassStars(schema::Freeze), 2);
}

TEST(OfflineCoins, ArePaidTogetherWithTheirTime) {
    SampleGame game;
    const auto countedFrom = [&] { return ToDateTime(game.player->Record().offline_coin_gen_timestamp()); };
    // Ordinary coins move the start of the offline time up to now, while bonus coins leave it
    // alone. The hour added in each round keeps the old start apart from now; otherwise the bonus
    // case could not be told from the other.
    for (const bool isBonus : {false, true}) {
        game.clock.Advance(3600);
        Execute(game, GrantOfflineCoinsCommand::Create(5, isBonus));
        EXPECT_EQ(countedFrom() == game.Now(), !isBonus);
    }
}
