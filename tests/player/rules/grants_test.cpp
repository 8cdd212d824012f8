/*
 * Checks the way from a grant in content to what the player ends up with. GrantManager hands out a
 * list by type, loot tables turn one grant into drawn ones, chests open a loot table and announce
 * the outcome, and levels rise from the resource that feeds them. The tables are written as text
 * and added to the sample content, and many entries exist just to be refused or left out. Results
 * are read from the returned grants, the wallet and the raised events, which tests empty first
 * where earlier ones would get in the way.
 */
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>
#include <map>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "player/rules/level_manager.h"
#include "player/rules/loot_table_manager.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

GrantList Grants(const std::string& text) {
    schema::GrantListComponent list;
    // Text that doesn't parse marks the test as failed but doesn't stop it, so the checks that
    // follow may fail as well.
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &list));
    return list.grants();
}

}

TEST(Grants, ReachThePlayerByTheirType) {
    SampleGame game;
    Player& player = *game.player;
    // Three of the ten entries add nothing: the gems with a requirement that can't be met, the
    // second unlock of the same class, and the expiring gem that has no lifetime.
    const GrantResult result = GrantManager::ProcessGrants(Grants(R"(
        grants { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 5 }
        grants { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 7 requirements { requirement_type: Unachieveable } }
        grants { grant_type: RandomResourceGrant grant_subject_id: 53249 min_amount: 3 max_amount: 3 grant_amount: 4 }
        grants { grant_type: CounterGrant grant_subject: "gifts" grant_amount: 2 }
        grants { grant_type: ExtendAdFreeGrant grant_amount: 10 }
        grants { grant_type: TowerClassUnlock grant_subject_id: 1 }
        grants { grant_type: TowerClassUnlock grant_subject_id: 1 }
        grants { grant_type: TowerPlacement }
        grants { grant_type: ExpiringResourceGrant grant_subject_id: 49777 grant_amount: 1 }
        grants { grant_type: LootTableGrant grant_subject_id: 60071 grant_amount: 2 })"),
                                                           player, game.Now(), GrantContextType::Admin);

    // 20 gems to start with and the 5 of the first grant. Neither the refused 7 nor the expiring
    // one shows up.
    EXPECT_EQ(player.GetCash(game.Now()), 25);
    // The range would give 3, but the fixed amount of 4 goes before it.
    EXPECT_EQ(player.GetResourceValue(KnownETs::Scrolls, game.Now(), true), 4);
    EXPECT_EQ(player.GetCounterValue("gifts"), 2);
    // The amount of this grant is in minutes: 10 make 600 seconds.
    EXPECT_EQ(ToDateTime(player.Record().ad_free_date()), game.Now() + FromSeconds(600));
    EXPECT_TRUE(player.IsTowerClassUnlocked(schema::Poison));
    EXPECT_EQ(player.Record().tower_placement_states_size(), 3);
    EXPECT_EQ(player.GetResourceValue(SampleContent::RareTowerCard, game.Now(), true), 10);

    // Six grants of the list took effect themselves, and the loot table, rolled twice, accounts
    // for the other two.
    EXPECT_EQ(result.allGrants.size(), 8) << "without what failed or changed nothing";
    const GrantList resources = result.FlattenedResourceGrants();
    ASSERT_EQ(resources.size(), 3);
    // Flattening adds up grants of the same resource, so the two rolls of 5 cards become one entry
    // of 10, after the gems and the scrolls.
    EXPECT_EQ(resources[2].grant_subject_id(), SampleContent::RareTowerCard);
    EXPECT_EQ(resources[2].grant_amount(), 10);
}

TEST(Grants, OpenNoPlacementThatTheStageLacksOrAfterPrestige) {
    SampleGame game;
    const auto grant = [&] {
        GrantManager::ProcessGrants(Grants("grants { grant_type: TowerPlacement }"), *game.player, game.Now(),
                                    GrantContextType::Admin);
        return game.player->Record().tower_placement_states_size();
    };
    // Far more grants than the stage has room for; the tenth still finds 6 placements.
    for (int i = 0; i < 9; ++i) grant();
    EXPECT_EQ(grant(), 6);
    // Taking one away makes room again, so it is the prestige count and not a full stage that
    // keeps the number at 5.
    game.player->Record().mutable_tower_placement_states()->RemoveLast();
    game.player->Record().set_prestige_count(1);
    EXPECT_EQ(grant(), 5);
}

TEST(LootTables, RollOnlyWhatIsOpenByWeight) {
    SampleGame game;
    // Two of the four outcomes stay open: the third is excluded by the caller and the fourth isn't
    // visible. Their weights of 99 would make any slip obvious. The weight of -5 counts as 1, so
    // the first two share the rolls 2 to 1.
    game.content->Add(60200, "e_loot", R"(loot_table { rolls { roll_count: 300 roll_type: Weighted
        outcomes { weight: 2 grants { grant_type: ResourceGrant grant_subject_id: 1 grant_amount: 1 } }
        outcomes { weight: -5 grants { grant_type: ResourceGrant grant_subject_id: 2 grant_amount: 1 } }
        outcomes { weight: 99 grants { grant_type: ResourceGrant grant_subject_id: 3 grant_amount: 1 } }
        outcomes { weight: 99 grants { grant_type: CounterGrant } requirements { visible { requirement_type: Unachieveable } } }
    } })");
    // Type, subject and amount are set just as in the outcome that is to be left out.
    schema::Grant excluded;
    excluded.set_grant_type(schema::ResourceGrant);
    excluded.set_grant_subject_id(3);
    excluded.set_grant_amount(1);

    const auto loot = game.player->Loot().Process(60200, {excluded});

    ASSERT_TRUE(loot);
    EXPECT_EQ(loot->resourceGrants.size(), 300);
    EXPECT_TRUE(loot->otherGrants.empty());
    const GrantList sums = loot->FlattenedResourceGrants();
    ASSERT_EQ(sums.size(), 2);
    // 300 rolls at 2 to 1 are expected to give 200 and 100. The standard deviation is about 8, so
    // a margin of 35 leaves room for chance but not for wrong weights.
    for (const schema::Grant& sum : sums)
        EXPECT_NEAR(sum.grant_amount(), sum.grant_subject_id() == 1 ? 200 : 100, 35);
    // Loot is drawn from a stream of its own, whose state is kept in the record under this name.
    EXPECT_TRUE(game.player->Record().rng_state().contains("LootTables"));
    EXPECT_FALSE(game.player->Loot().Process(SampleContent::Chest)) << "a chest is no loot table";
}

TEST(LootTables, PassOverCardsThatThePlayerNeedsNoMoreOf) {
    SampleGame game;
    // The outer table asks for 20 draws of common cards and 5 of rare ones, and adds one card
    // directly. The direct card isn't drawn, so it comes whether or not the player needs it.
    game.content->Add(60200, "e_loot", R"(loot_table { rolls { roll_type: All outcomes {
        grants { grant_type: LootTableGrant grant_subject_id: 60201 grant_amount: 20 }
        grants { grant_type: LootTableGrant grant_subject_id: 60202 grant_amount: 5 }
        grants { grant_type: ResourceGrant grant_subject_id: 60020 grant_amount: 1 } } } })");
    game.content->Add(60201, "e_common_cards", R"(loot_table { rolls { roll_type: Uniform
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 60020 grant_amount: 1 } }
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 60021 grant_amount: 1 } } } })");
    game.content->Add(60202, "e_rare_cards", R"(loot_table { rolls { roll_type: Uniform
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 60026 grant_amount: 1 } } } })");
    using Cards = std::map<std::int32_t, std::int32_t>;
    const auto draw = [&] {
        Cards cards;
        for (const schema::Grant& sum : game.player->Loot().Process(60200)->FlattenedResourceGrants())
            cards[sum.grant_subject_id()] = sum.grant_amount();
        return cards;
    };
    // 14 cards pay for all upgrades from the first level on, so with them a tower needs no more.
    const auto complete = [&](std::int32_t tower) {
        game.player->SetCardCount(tower, 14, game.Now(), GrantContextType::Admin);
    };
    EXPECT_EQ(draw().size(), 3u);
    complete(KnownETs::FirstTowerEtid);
    // The first tower's card drops out of the common draws, so all 20 go to the other one.
    EXPECT_EQ(draw(), (Cards{{60020, 1}, {60021, 20}, {60026, 5}})) << "what was no draw stays";
    complete(SampleContent::PoisonTower);
    // No common card is needed now, so those 20 draws move to the rare card: 20 + 5 = 25.
    EXPECT_EQ(draw(), (Cards{{60020, 1}, {60026, 25}}));
    complete(SampleContent::RareTower);
    // With nothing left to need, the filter no longer applies and the cards are drawn as at the
    // start.
    EXPECT_EQ(draw().size(), 3u) << "no chest is empty";
}

TEST(LootTables, FillUpWithOtherGrantsThanThoseToAvoid) {
    SampleGame game;
    // The outcomes carry no weight, and each must still be able to come up.
    game.content->Add(60200, "e_loot", R"(loot_table { rolls { roll_type: Weighted
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 1 } }
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 2 } }
        outcomes { grants { grant_type: ResourceGrant grant_subject_id: 3 } } } })");
    schema::Grant avoided;
    avoided.set_grant_type(schema::ResourceGrant);
    avoided.set_grant_subject_id(2);
    const auto fill = [&](std::int32_t count) {
        return game.player->Loot().Fill(60200, count, {avoided}).resourceGrants;
    };
    EXPECT_EQ(fill(1).size(), 1);
    // Fill gives each outcome at most once. Of the three, one is avoided, so asking for 9 ends
    // with 2 instead of going on forever.
    ASSERT_EQ(fill(9).size(), 2);
    // Adding up by resource still leaves two entries, so the two grants are of different
    // resources.
    EXPECT_EQ(SumResourceGrants(fill(9)).size(), 2);
    for (const schema::Grant& grant : fill(9)) EXPECT_NE(grant.grant_subject_id(), 2);

    schema::LootTableComponent& table = *game.content->Components(60200).mutable_loot_table();
    // The requirements of the table and of its roll are shut one at a time. Each is cleared again,
    // so that an empty result comes from that one alone.
    for (auto* gate : {table.mutable_requirements(), table.mutable_rolls(0)->mutable_requirements()}) {
        gate->add_visible()->set_requirement_type(schema::Unachieveable);
        EXPECT_TRUE(fill(9).empty());
        gate->Clear();
    }
}

TEST(LootTables, EndWhenTheyContainThemselves) {
    SampleGame game;
    game.content->Add(60200, "e_loot", R"(loot_table { rolls { roll_type: All outcomes {
        grants { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 1 }
        grants { grant_type: LootTableGrant grant_subject_id: 60200 grant_amount: 1 } } } })");
    // Each pass gives one gem and then enters the table again. The nesting is cut off after eight
    // passes, which leaves 8 gems instead of endless recursion.
    EXPECT_EQ(game.player->Loot().Process(60200)->resourceGrants.size(), 8);
}

TEST(Chests, UnlockWhatTheirCardsBelongTo) {
    SampleGame game;
    // Creating the game may have raised events, and the last check needs a list that holds only
    // what the chests caused.
    game.player->Events().TakeRaised();
    game.player->OpenChest(SampleContent::Chest, game.Now(), GrantContextType::Shop);

    EXPECT_TRUE(game.player->IsUnlocked(SampleContent::RareTower));
    const auto events = game.player->Events().TakeRaised();
    // Listeners hear of the cards and unlocks before the chest that brought them, so code that
    // adds events to opening a chest has to keep this one at the end.
    ASSERT_TRUE(events.back().has_chest_opened()) << "the chest comes last";
    EXPECT_EQ(events.back().chest_opened().context(), "Shop");
    EXPECT_EQ(events.back().chest_opened().resource_grants(0).grant_amount(), 5);

    // An enemy has no loot table, so the chest is left without content, and opening it raises no
    // event, not even the one for the chest.
    game.content->Components(SampleContent::Chest).mutable_chest()->set_loot_table_etid(SampleContent::Enemy);
    game.player->OpenChest(SampleContent::Chest, game.Now(), GrantContextType::Shop);
    EXPECT_TRUE(game.player->Events().TakeRaised().empty()) << "nothing came out";
}

TEST(Chests, AnnounceWhatWasReallyGranted) {
    SampleGame game;
    // The hammers are rolled between 10 and 20, and the scrolls have a requirement that can't be
    // met. The announcement must therefore carry the rolled amount and leave the scrolls out.
    game.content->Add(SampleContent::ChestLoot, "e_loot", R"(loot_table { rolls { roll_type: All outcomes {
        grants { grant_type: RandomResourceGrant grant_subject_id: 53035 min_amount: 10 max_amount: 20 }
        grants { grant_type: ResourceGrant grant_subject_id: 53249 grant_amount: 7
                 requirements { requirement_type: Unachieveable } } } } })");
    const auto hammers = [&] {
        return game.player->GetResourceValue(KnownETs::UpgradeCurrency, game.Now(), true);
    };
    const std::int32_t before = hammers();

    game.player->OpenChest(SampleContent::Chest, game.Now(), GrantContextType::Shop);

    // Kept as a copy, because the list of events is a temporary that is gone after this line.
    const auto opened = game.player->Events().TakeRaised().back().chest_opened();
    ASSERT_EQ(opened.resource_grants_size(), 1);
    EXPECT_EQ(opened.resource_grants(0).grant_subject_id(), KnownETs::UpgradeCurrency);
    // Comparing with the wallet's growth catches a second roll made just for the announcement.
    EXPECT_EQ(opened.resource_grants(0).grant_amount(), hammers() - before);
    EXPECT_TRUE(opened.other_grants().empty());
}

TEST(Levels, RiseWithTheResourceThatFeedsThem) {
    SampleGame game;
    Player& player = *game.player;
    // Each threshold counts from the level before it, not from the start: 100 leads to level 2,
    // another 200 to level 3 and another 300 to level 4. The empty first entry is the level a
    // player begins with.
    game.content->Add(KnownETs::FeaturePlayerLevel, "e_player_level",
                      R"(feature {} level_config { xp_currency_id: 53249
        levels {}
        levels { threshold: 100 rewards { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 10 } }
        levels { threshold: 200 rewards { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 10 } }
        levels { threshold: 300 } })",
                      {schema::LevelConfig});
    const auto gain = [&](std::int32_t amount) {
        player.Events().TakeRaised();
        player.GrantResource(KnownETs::Scrolls, amount, game.Now(), GrantContextType::Admin);
        // Looks at the first event alone, so a level-up has to be raised before the event of the
        // resource that caused it.
        return player.Events().TakeRaised()[0].has_level_up();
    };
    const auto& state = player.Record().level_state();

    EXPECT_FALSE(gain(50));
    EXPECT_EQ(player.PlayerLevel(), 1);
    // 50 + 300 = 350 pays for two levels at once, 100 and then 200, and leaves 50 in level 3.
    EXPECT_TRUE(gain(300));
    EXPECT_EQ(player.PlayerLevel(), 3);
    // The score follows the level, so it is 3 as well.
    EXPECT_EQ(player.GetResourceValue(KnownETs::ScoreCurrency, game.Now(), true), 3);
    EXPECT_EQ(state.at(KnownETs::FeaturePlayerLevel).xp_in_level(), 50);
    // The rewards of both levels reached are kept until the player has seen them, although one
    // grant caused them.
    EXPECT_EQ(state.at(KnownETs::FeaturePlayerLevel).unseen_grants_size(), 2);
    EXPECT_EQ(LevelManager::GetNextLevelTheshold(player, KnownETs::FeaturePlayerLevel), 300);
    // 50 + 400 = 450 passes the 300 of the last level and leaves 150. Beyond it there is no
    // further threshold, which is told as 0.
    EXPECT_TRUE(gain(400));
    EXPECT_EQ(state.at(KnownETs::FeaturePlayerLevel).xp_in_level(), 150) << "the top keeps what is left over";
    EXPECT_EQ(LevelManager::GetNextLevelTheshold(player, KnownETs::FeaturePlayerLevel), 0);
}

TEST(Levels, CountFromTheOpeningOfTheirTrackThoughItsGateShutsAgain) {
    SampleGame game;
    Player& player = *game.player;
    // The track opens at wave 2, and its one step needs 100 scrolls.
    game.content->Add(KnownETs::FeaturePlayerLevel, "e_player_level", R"(
        feature { requirements { unlock {
            requirement_type: WaveNumberRequirement check_type: GreaterThanOrEqualTo check_amount: 2 } } }
        level_config { xp_currency_id: 53249 levels {} levels { threshold: 100 } })",
                      {schema::LevelConfig});
    const auto gainAtWave = [&](std::int32_t waveNumber, std::int32_t amount) {
        // The record counts waves from zero, hence one less than the number that the requirement
        // compares.
        player.Record().set_cur_wave_index(waveNumber - 1);
        player.GrantResource(KnownETs::Scrolls, amount, game.Now(), GrantContextType::Admin);
    };

    // The gate is still shut, so these 100 scrolls must not count. If they did, the next 60 would
    // find the player at level 2 already.
    gainAtWave(1, 100);
    gainAtWave(2, 60);
    EXPECT_EQ(player.PlayerLevel(), 1);
    // Back at wave 1 the requirement fails again, but the track has been opened once and goes on
    // counting: 60 + 40 reaches exactly 100, which is enough for level 2.
    gainAtWave(1, 40);
    EXPECT_EQ(player.PlayerLevel(), 2);
}
