// The rules that the authored game must keep, which no schema can express.
#include "content/game_content.h"

#include <cmath>
#include <google/protobuf/message.h>
#include <gtest/gtest.h>
#include <map>
#include <set>

#include "commands/battle/stage_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "commands/battle/wave_commands.h"
#include "commands/run_command.h"
#include "content/archive/brick_file.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/progression.h"
#include "player/rules/card_needs.h"
#include "player/rules/loot_table_manager.h"
#include "runtime/resources.h"
#include "runtime/texts/baked_texts.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

// A fixture is built anew for each test, so each test loads the content for itself and can't be
// disturbed by another.
struct GameContentTest : testing::Test {
    // An id without a template gives a set in which all parts have their defaults. A chain such as
    // Components(a).enemy().speed() therefore reads 0 for a missing template, and the expectation
    // fails instead of crashing the run.
    const schema::ComponentSet& Components(std::int32_t etid) const {
        const auto* et = content.templates.GetEntityTemplateById(etid);
        return et ? et->components() : schema::ComponentSet::default_instance();
    }
    std::vector<const schema::EntityTemplate*> Tagged(schema::EntityTag tag) const {
        return content.templates.GetEntityTemplatesByTag(tag, false);
    }
    std::string NameOf(const schema::EntityTemplate* et) const {
        return content.templates.GetEntityTemplateName(et);
    }

    // The stages in playing order.
    std::vector<const schema::StageComponent*> Stages() const {
        std::vector<const schema::StageComponent*> stages;
        std::set<std::int32_t> seen;
        // Follows next_stage_etid until it is 0, the mark of the last stage.
        for (std::int32_t etid = KnownETs::FirstStageEtid; etid != 0;) {
            EXPECT_TRUE(seen.insert(etid).second) << "The stages go in a circle at " << etid;
            EXPECT_TRUE(Components(etid).has_stage()) << etid;
            // An EXPECT that fails doesn't leave the loop by itself. Without the break, stages
            // that lead in a circle would keep it running for ever.
            if (testing::Test::HasFailure()) break;
            stages.push_back(&Components(etid).stage());
            etid = stages.back()->next_stage_etid();
        }
        return stages;
    }

    // Searches all tower utilities for the type and passes the last level out through maxLevel. It
    // goes on after the first match so that a second one is noticed and fails the test. If there
    // is none it throws, since there is nothing that the returned reference could point to.
    const schema::TowerUtilitiesComponent& Utility(schema::TowerUtilityType type,
                                                   std::int32_t& maxLevel) const {
        const schema::EntityTemplate* found = nullptr;
        for (const auto* et : Tagged(schema::TowerUtilities)) {
            if (et->components().tower_utilities().type() != type) continue;
            EXPECT_FALSE(found) << "Only one utility of a type counts: " << NameOf(et);
            found = et;
        }
        if (!found) throw std::runtime_error("A utility is missing");
        // A utility without upgrade costs gives the default 0 here.
        maxLevel = found->components().upgrade_cost().max_level();
        return found->components().tower_utilities();
    }

    GameContent content;
};

// Calls visit for every text that the record holds, at any depth, with the part and the field that it is in.
void ForEachText(const google::protobuf::Message& message, const auto& visit) {
    using Field = google::protobuf::FieldDescriptor;
    const auto* reflection = message.GetReflection();
    std::vector<const Field*> fields;
    // ListFields leaves out fields that aren't set, so the walk goes only as deep as the data
    // does, even where a message type can contain itself.
    reflection->ListFields(message, &fields);
    for (const Field* field : fields) {
        // FieldSize is allowed only for repeated fields. A single field counts as one, so both
        // kinds share the loop.
        const int count = field->is_repeated() ? reflection->FieldSize(message, field) : 1;
        for (int i = 0; i < count; ++i) {
            // Reflection shows a map field as repeated entry messages, so the texts inside maps
            // are visited by this branch too.
            if (field->cpp_type() == Field::CPPTYPE_MESSAGE)
                ForEachText(field->is_repeated() ? reflection->GetRepeatedMessage(message, field, i)
                                                 : reflection->GetMessage(message, field),
                            visit);
            else if (field->cpp_type() == Field::CPPTYPE_STRING)
                visit(message, field->name(),
                      field->is_repeated() ? reflection->GetRepeatedString(message, field, i)
                                           : reflection->GetString(message, field));
        }
    }
}

}

// The ids in KnownETs are written in the code, while the content is authored apart from it. Each
// id must therefore lead to a template that has the component expected of it, or a lookup would
// quietly work with defaults.
TEST_F(GameContentTest, HasWhatTheCodeAsksFor) {
    EXPECT_TRUE(Components(KnownETs::GlobalTuningEtid).has_global_tuning());
    EXPECT_TRUE(Components(KnownETs::GeneralConfigEtid).has_general_config());
    EXPECT_TRUE(Components(KnownETs::FirstTowerEtid).has_tower());
    EXPECT_TRUE(Components(KnownETs::FeaturePlayerLevel).has_level_config());
    EXPECT_TRUE(Components(KnownETs::BoosterChainGrant).has_grant_list());
    EXPECT_TRUE(Components(KnownETs::SubscriberGrantList).has_grant_list());
    EXPECT_TRUE(Components(KnownETs::MainShopEtid).has_shop());
    EXPECT_TRUE(Components(KnownETs::ShopCatalogLTO).has_shop_catalog());
    EXPECT_TRUE(Components(KnownETs::PremiumCurrencyCatalog).has_shop_catalog());
    EXPECT_TRUE(Components(KnownETs::FeatureAdFreeGameplay).asset().has_icon());
    EXPECT_EQ(Components(KnownETs::MinMergeLevel).tower_utilities().type(), schema::MinMergeLevel);
    for (const std::int32_t ads :
         {KnownETs::InterstitialAdEtid, KnownETs::HighCpmInterstitialAdEtid, KnownETs::MainAdBarEtid})
        EXPECT_TRUE(Components(ads).has_ad_tuning()) << ads;

    using K = KnownETs;
    for (const std::int32_t feature : {K::InterstitialAdEtid,
                                       K::FeatureTeams,
                                       K::FeatureRateApp,
                                       K::FeaturePushNotifications,
                                       K::FeatureStarterBundlePrompt,
                                       K::FeatureSubscriptionsRenewalInterstitial,
                                       K::FeaturePromoCodes,
                                       K::FeatureSubscriptionSecondaryOffer,
                                       K::FeatureFacebookConnect,
                                       K::FeatureSubscriptionsInterstitial,
                                       K::FeatureEvents,
                                       K::AutoMergeFeature,
                                       K::AdBagFeature,
                                       K::OfflineCoinFeature,
                                       K::WaveFailedDialogFeature,
                                       K::PrestigeFeature,
                                       K::PrestigePromptFeature,
                                       K::FeatureFacebookSettingsButton,
                                       K::SellTowerFeature,
                                       K::BonusDamageUIFeature,
                                       K::MapFeature,
                                       K::OfferPromoFeature,
                                       K::FeatureLocalization,
                                       K::QuietInvitesSend,
                                       K::FeatureXPromo,
                                       K::FeatureLeaguesTutorialPrompt,
                                       K::FeatureLeagues,
                                       K::FeatureAchievements,
                                       K::QuietInvitesQueue,
                                       K::FeatureAppOpenAds,
                                       K::FeatureAppOpenAdsItt,
                                       K::FeatureCustomProfilePic,
                                       K::FeatureDecoration,
                                       K::FeatureProgressiveIAP,
                                       K::FeatureSeasonalAchievements,
                                       K::AutoAutoMerge,
                                       K::FeatureOfferWall,
                                       K::FeatureRewardedApp,
                                       K::FeaturePlayerLevel,
                                       K::FeatureLeaguesBooster,
                                       K::FeatureW2EPrompt})
        EXPECT_TRUE(Components(feature).has_feature()) << feature;

    for (const std::int32_t resource : {K::Coins, K::PremiumCurrency, K::ScoreCurrency, K::UpgradeCurrency,
                                        K::Scrolls, K::Powerup1, K::Powerup2, K::Powerup3, K::Powerup4})
        EXPECT_TRUE(Components(resource).has_resource()) << resource;
    // Applies to all templates with the resource tag, including those that KnownETs doesn't name.
    for (const auto* et : Tagged(schema::Resource)) {
        SCOPED_TRACE(NameOf(et));
        EXPECT_GT(et->components().resource().max_value(), 0);
        EXPECT_EQ(et->components().resource().storage(), schema::WalletStorageLocation);
    }
}

// Compares each stage with the most that a player can bring to it: the cells of the boards with
// the fully upgraded merge board, and the places for towers with the number that a game starts
// with.
TEST_F(GameContentTest, EveryStageHoldsWhatAPlayerCanOwn) {
    std::int32_t maxLevel = 0;
    const std::int32_t startingCells = Utility(schema::MergeBoardSlot, maxLevel).starting_value();
    ASSERT_GT(maxLevel, 0) << "Without a last level the cells outgrow every board";

    for (const auto* stage : Stages()) {
        int cells = 0;
        for (const auto& board : stage->merge_boards()) cells += board.rows() * board.cols();
        // Level 1 gives the starting value and each further level one more cell. With 4 cells at
        // the start and 12 levels that would be 4 + 12 - 1 = 15, and the stage's boards together
        // must have at least as many.
        EXPECT_LE(startingCells + maxLevel - 1, cells);
        // Each tower takes two entries of tower_positions, so 3 starting towers would need 6, and
        // the number of entries has to be even.
        EXPECT_LE(Components(KnownETs::GeneralConfigEtid).general_config().starting_towers() * 2,
                  stage->tower_positions_size());
        EXPECT_EQ(stage->tower_positions_size() % 2, 0);
        EXPECT_EQ(stage->tower_positions_size(), Stages().front()->tower_positions_size())
            << "Placements outlast a prestige, and a tower on one that the stage lacks is out of reach";

        ASSERT_GE(stage->path_size(), 2);
        for (int i = 0; i + 1 < stage->path_size(); ++i) {
            const auto& from = stage->path(i);
            const auto& to = stage->path(i + 1);
            // Only the stretch behind a point marked circle_start is a quarter circle. It has to
            // cover the same distance in both directions: from (0, 0) to (3, -3) fits, to (3, 2)
            // doesn't.
            if (!from.circle_start()) continue;
            EXPECT_EQ(std::abs(to.position(0) - from.position(0)),
                      std::abs(to.position(1) - from.position(1)))
                << "No quarter circle fits behind point " << i;
        }
    }
}

// Counts both towers at the price of the first stage for 1. At a price of 50 the coins that a
// player starts with would have to be at least 100.
TEST_F(GameContentTest, ANewcomerCanPayForTheFirstLesson) {
    EXPECT_LE(2 * Progression::CalcTowerCost(*Stages().front(), 1).ToDouble(),
              Components(KnownETs::Coins).resource().initial_value())
        << "The first lesson buys two towers, and never ends for whoever can't: lower baseTowerCost";
}

// Looks at each enemy entry of each wave. All enemies need speed, but the demands on health and
// power depend on whether the wave is a boss wave, the wave before one, or the very last of the
// game.
TEST_F(GameContentTest, EveryWaveFillsWithItsEnemies) {
    for (const auto* stage : Stages()) {
        ASSERT_GT(stage->waves_size(), 0);
        for (int i = 0; i < stage->waves_size(); ++i) {
            SCOPED_TRACE(i);
            const bool isBoss = stage->waves(i).is_boss_wave();
            // The last wave of the stage that has no next one.
            const bool isLast = stage->next_stage_etid() == 0 && i == stage->waves_size() - 1;
            const bool isBreather = i + 1 < stage->waves_size() && stage->waves(i + 1).is_boss_wave();
            // A boss wave and the wave right before it pass without an entry that grows, so they
            // start out as filled.
            bool fillsThePower = isBoss || isBreather;
            for (const auto& entry : stage->waves(i).enemies()) {
                SCOPED_TRACE(content.templates.GetEntityTemplateName(entry.etid()));
                const schema::EnemyComponent& enemy = Components(entry.etid()).enemy();
                EXPECT_GT(enemy.speed(), 0);
                // The template of a boss may leave its health at 0, except in the very last wave,
                // where the health in the template is the one that counts.
                if (!isBoss || isLast) EXPECT_GT(enemy.health(), 0);
                if (!isBoss) EXPECT_GT(enemy.power_mult(), 0);
                // An entry fills the wave if its number isn't fixed and its value is at least 1.
                // One is enough for the whole wave, while a wave of fixed numbers alone fails.
                fillsThePower |= !entry.fixed_number() && entry.value() >= 1;
            }
            EXPECT_TRUE(fillsThePower);
        }
    }
}

TEST_F(GameContentTest, EveryBossCanBeLostAndMetAgain) {
    for (const auto* stage : Stages()) {
        EXPECT_EQ(stage->allowed_escapes(), 0) << "A boss that walks through would count as beaten";
        // A player who loses to a boss falls back by one wave, which must not be a boss wave
        // itself. A boss at index 9 therefore needs an ordinary wave at index 8, and index 0 can't
        // hold a boss.
        for (int i = 0; i < stage->waves_size(); ++i)
            if (stage->waves(i).is_boss_wave())
                EXPECT_TRUE(i > 0 && !stage->waves(i - 1).is_boss_wave()) << "No wave to fall back to: " << i;
    }
}

TEST_F(GameContentTest, EverySpellAndResistanceIsMet) {
    // Both sets gather what occurs in any wave of any stage. Comparing their sizes with the enums
    // at the end finds a spell or a damage type that is defined but never met.
    std::set<schema::EnemySpell> spells;
    std::set<schema::DamageType> resistances;
    for (const auto* stage : Stages())
        for (const auto& wave : stage->waves())
            for (const auto& entry : wave.enemies()) {
                const schema::EnemySpell spell = Components(entry.etid()).enemy().enemy_spell();
                spells.insert(spell);
                resistances.insert(entry.resistance());
                if (spell == schema::ReviveEnemy)
                    EXPECT_TRUE(entry.fixed_number() && entry.value() == 1)
                        << "Two revive each other for ever";
            }
    // For a protobuf enum ARRAYSIZE is the highest value plus one, so the comparison works as long
    // as the values run from 0 without gaps.
    EXPECT_EQ(spells.size(), schema::EnemySpell_ARRAYSIZE);
    EXPECT_EQ(resistances.size(), schema::DamageTypeCount);
}

// It returns without end.
TEST_F(GameContentTest, TheLastWaveHasATargetForEveryTowerAndNeverOutgrowsAPowerUp) {
    const schema::StageComponent& stage = *Stages().back();
    // The first entry of the last wave in the last stage is taken for the boss.
    const schema::EnemyComponent& boss = Components(stage.waves().rbegin()->enemies(0).etid()).enemy();
    ASSERT_GT(boss.health(), 0)
        << "The last boss of all goes by the health in its file: end with e_long_night, or give it some";
    EXPECT_NE(boss.enemy_type(), Components(boss.spell_etid()).enemy().enemy_type())
        << "Towers that aim only at flyers, or only at walkers, would never fire again";

    for (const auto* et : Tagged(schema::PowerUp))
        for (const schema::PowerUpScaling& scaling : et->components().power_up().modifiers()) {
            // Scalings that leave this parameter at 0 aren't measured against the growth of the
            // boss.
            if (scaling.exp_exp_growth_param() == 0) continue;
            // Divides first and converts afterwards, so only the ratio has to fit into a double
            // and not the two values, which can be far larger in late waves.
            const auto shareOfBoss = [&](std::int32_t wave) {
                return (Progression::CalcPowerUpStat(scaling, 1, wave, 1) /
                        Progression::CalcEnemyHealth(stage, boss, wave))
                    .ToDouble();
            };
            // Between wave 80 and wave 400 the share of the boss's health may change by at most a
            // fifth. A power-up that takes 0.5 of it at wave 80 has to take between 0.4 and 0.6 at
            // wave 400.
            EXPECT_NEAR(shareOfBoss(400) / shareOfBoss(80), 1, 0.2) << NameOf(et);
        }
}

TEST_F(GameContentTest, EveryClassHasATowerThatCanFireAndGrow) {
    const auto& displays = Components(KnownETs::GeneralConfigEtid).general_config().tower_class_displays();
    // A class gets in through any tower that has it, and each tower must pass the checks below.
    // The full count at the end thus means that no class is without a working tower.
    std::set<schema::TowerClass> classes;
    for (const auto* et : Tagged(schema::Tower)) {
        SCOPED_TRACE(NameOf(et));
        const schema::TowerComponent& tower = et->components().tower();
        classes.insert(tower.tower_class());
        EXPECT_TRUE(Components(tower.projectile_etid()).has_projectile());
        EXPECT_GT(tower.tower_prefabs_size(), 0);
        EXPECT_GT(tower.rate_of_fire(), 0);
        EXPECT_TRUE(et->components().has_upgrade_cost());
        // The link leads from the tower to the resource that its cards are.
        // AChestHoldsWhatItPromises follows the same link the other way, from the card to the
        // tower.
        EXPECT_TRUE(Components(et->components().bidirectional_etid_link().etid()).has_resource());
        // The keys of this map are the class numbers written as text, so class 2 is looked up as
        // "2".
        EXPECT_TRUE(displays.contains(std::to_string(tower.tower_class())));
    }
    EXPECT_EQ(classes.size(), schema::TowerClassCount);
}

// The shop sells it by these numbers. Cards of power-ups come on top, for whoever has some.
TEST_F(GameContentTest, AChestHoldsWhatItPromises) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    // The empty shared_ptr lends its missing ownership to a pointer at the fixture's templates, so
    // nothing is deleted when the player goes. The content must outlive the player, which it does
    // as a member of the fixture.
    game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    game.player->ProgressWaves(70);
    for (const auto* et : Tagged(schema::Chest)) {
        SCOPED_TRACE(NameOf(et));
        const schema::ChestComponent& chest = et->components().chest();
        const auto loot = game.player->Loot().Process(chest.loot_table_etid());
        ASSERT_TRUE(loot);
        std::map<std::int32_t, std::pair<int, int>> amounts;  // the least and the most, by resource
        std::map<schema::TowerRarity, int> cards;
        int allCards = 0;
        // These grants hold a range that hasn't been rolled yet, while the resource grants below
        // hold a settled amount that counts as both the least and the most. A range of 10 to 20
        // and a settled 5 of the same resource add up to 15 to 25.
        for (const schema::Grant& grant : loot->otherGrants) {
            amounts[grant.grant_subject_id()].first += grant.min_amount();
            amounts[grant.grant_subject_id()].second += grant.max_amount();
        }
        for (const schema::Grant& grant : loot->resourceGrants) {
            const int amount = grant.grant_amount();
            amounts[grant.grant_subject_id()].first += amount;
            amounts[grant.grant_subject_id()].second += amount;
            const std::int32_t item = Components(grant.grant_subject_id()).bidirectional_etid_link().etid();
            // item is what the card belongs to, or 0 for a resource such as coins that isn't a
            // card. Power-up cards are left out, because the promised number doesn't include them.
            if (item != 0 && !Components(item).has_power_up()) allCards += amount;
            // Only towers are sorted by rarity. Cards of other items, such as utilities, raise
            // just the total.
            if (Components(item).has_tower()) cards[Components(item).tower().tower_rarity()] += amount;
        }
        // Looking up a resource that the loot lacks creates the pair (0, 0), so a chest that
        // promises none of it passes with a range of 0 to 0.
        EXPECT_EQ(amounts[KnownETs::Coins], std::pair(chest.min_coin_range(), chest.max_coin_range()));
        EXPECT_EQ(amounts[KnownETs::UpgradeCurrency],
                  std::pair(chest.min_hammer_range(), chest.max_hammer_range()));
        EXPECT_EQ(allCards, chest.cards_amt());
        // Compares for equality, so one rare card too many fails just like one too few.
        EXPECT_EQ(cards[schema::Rare], chest.guaranteed_rare());
        EXPECT_EQ(cards[schema::Epic], chest.guaranteed_epic());
        EXPECT_EQ(cards[schema::Legendary], chest.guaranteed_legendary());
    }
}

TEST_F(GameContentTest, AChestIsOfUseToWhoeverHasAllTheCardsTheyNeed) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    Player& player = *game.player;
    player.Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    player.ProgressWaves(80);
    // Gives 9999 cards of each tower and power-up. The loot tables then have to pass over cards
    // that nobody needs any more, or IsOfUse turns false for one of the grants.
    for (const schema::EntityTag tag : {schema::Tower, schema::PowerUp})
        for (const auto* et : Tagged(tag))
            player.SetCardCount(et->entity_template_id(), 9999, game.Now(), GrantContextType::Admin);
    for (const auto* et : Tagged(schema::Chest)) {
        const auto loot = player.Loot().Process(et->components().chest().loot_table_etid());
        for (const schema::Grant& grant : loot->resourceGrants)
            EXPECT_TRUE(IsOfUse(grant, player)) << NameOf(et) << " " << grant.grant_subject_id();
    }
}

TEST_F(GameContentTest, ExperienceCountsFromTheFirstWaveOn) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    Player& player = *game.player;
    player.Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    const schema::LevelComponent& track = Components(KnownETs::FeaturePlayerLevel).level_config();
    // levels counts from 0, so levels(1) is the second level. Its exact threshold must be enough
    // to reach it, for a player who hasn't got through any waves yet.
    player.GrantResource(track.xp_currency_id(), track.levels(1).threshold(), game.Now(),
                         GrantContextType::Admin);
    EXPECT_EQ(player.PlayerLevel(), 2);
}

TEST_F(GameContentTest, TheDailyCardsHoldExperienceUntilItLeadsNoFurther) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    Player& player = *game.player;
    player.Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    const schema::LevelComponent& track = Components(KnownETs::FeaturePlayerLevel).level_config();
    const auto& daily = Components(KnownETs::MainDailyBonusEtid).daily_bonus().random_cards();
    // Puts the player on a level by writing the record directly, where the index starts at 0 and
    // level 1 is index 0. The result is the set of different cards that the daily table has for
    // that level.
    const auto cardsAt = [&](int level) {
        (*player.Record().mutable_level_state())[KnownETs::FeaturePlayerLevel].set_level_index(level - 1);
        // Asks for 99 cards to get the whole choice instead of a random few, which is what makes
        // two calls comparable.
        const LootTableResult loot = player.Loot().Fill(daily.loot_table_entity_template_id(), 99, {});
        std::set<std::int32_t> cards;
        for (const schema::Grant& card : loot.resourceGrants) cards.insert(card.grant_subject_id());
        return cards;
    };
    const int last = track.levels_size();
    // With 50 levels, for example, level 49 must offer the same cards as level 1, and level 50
    // must no longer offer experience.
    EXPECT_EQ(cardsAt(last - 1), cardsAt(1)) << "The XpLevelRequirement shuts the card too early";
    EXPECT_FALSE(cardsAt(last).contains(track.xp_currency_id()))
        << "Let the card's XpLevelRequirement ask for less than " << last;
    // Once experience is gone, enough different cards must remain to fill the offer of a day.
    // ssize gives a signed number to compare with card_count.
    EXPECT_GE(std::ssize(cardsAt(last)), daily.card_count()) << "Some cards would be blank";
}

TEST_F(GameContentTest, TheWavesBringEveryWorkshopCardOnceAndNoneAfterANewBeginning) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    Player& player = *game.player;
    player.Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    player.InitializeExperiments();
    // The first round uses up the cards that the waves bring, and the prestige at its end starts
    // the second. There the level is expected to be at its maximum without new upgrades, so if the
    // waves brought the cards again they would be left over and the last check would fail.
    for (const char* beginning : {"the first", "the second"}) {
        player.ProgressWaves(70);
        // Plenty of the upgrade currency, so that a lack of cards is what can hold an upgrade
        // back.
        player.GrantResource(KnownETs::UpgradeCurrency, 10'000, game.Now(), GrantContextType::Admin);
        for (const schema::TowerUtilityType type : {schema::MergeBoardSlot, schema::PowerUpSlot}) {
            SCOPED_TRACE(Text(beginning, ", ", schema::TowerUtilityType_Name(type)));
            std::int32_t maxLevel = 0;
            Utility(type, maxLevel);
            const std::int32_t etid = player.GetUtilityByType(type)->entity_template_id();
            // From level 1 it takes maxLevel - 1 upgrades, so 4 for a maximum of 5. If the cards
            // run out sooner, CanUpgrade ends the loop and the level below falls short.
            for (int level = 1; level < maxLevel && player.CanUpgrade(etid); ++level)
                Execute(game, UpgradeLevelCommand::Create(etid));
            EXPECT_EQ(player.GetUpgradeLevel(etid), maxLevel);
            // Nothing may be left over either: the waves have to bring exactly the cards that the
            // upgrades cost.
            EXPECT_EQ(player.GetResourceValue(player.GetLinkedEtid(etid), game.Now(), true), 0);
        }
        Execute(game, PrestigeCommand::Create(true));
    }
}

// Compares the open features before and after each event that sets a player back: a lost wave, a
// change of stage and a prestige.
TEST_F(GameContentTest, WhatHasOpenedStaysOpen) {
    SampleGame game;
    game.player = Player::Create(game.Now(), 7);
    game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
    const auto openFeatures = [&] {
        std::set<std::string> open;
        for (const auto* et : Tagged(schema::Feature))
            if (game.player->IsFeatureUnlocked(et->entity_template_id())) open.insert(NameOf(et));
        open.erase("e_prestige_prompt");  // asks once, and only whom a prestige pays
        return open;
    };

    std::set<std::string> opened = openFeatures();
    // Takes opened by reference, so each call checks against the set that was stored last, before
    // the command ran.
    const auto expectAllOpen = [&](const char* after, int wave) {
        for (const std::string& feature : opened)
            EXPECT_TRUE(openFeatures().contains(feature)) << feature << " after " << after << " at " << wave;
    };
    // Goes up one wave at a time and loses each one. A feature that looks at the current wave
    // instead of the highest one reached is caught right at the wave that opens it.
    for (int wave = 2; wave <= 52; ++wave) {
        game.player->ProgressWaves(wave);
        opened = openFeatures();
        Execute(game, WaveLostCommand::Create());
        expectAllOpen("a lost wave", wave);
    }
    // Guards against a test that passes because hardly anything opened. The set from wave 52 is
    // also what the trip on the map and the prestige are measured against.
    EXPECT_GT(opened.size(), 40);
    Execute(game, SetStageCommand::Create(KnownETs::FirstStageEtid));
    expectAllOpen("a trip on the map", 1);
    Execute(game, PrestigeCommand::Create(true));
    expectAllOpen("a prestige", 1);
}

TEST_F(GameContentTest, WhatPlayersCollectAndMeetHasTexts) {
    // The line break in front lets the first line of the sheet be found like the others. Searching
    // for the break together with the name also keeps a longer name with the same ending from
    // matching. value() throws if the sheet is missing.
    const std::string resources = "\n" + ReadTextResource("Localization/Resources").value();
    const std::string general = "\n" + ReadTextResource("Localization/General").value();
    // Resources have a sheet of their own, while towers and enemies share the general one. Each of
    // them needs a name, a plural and a description, whereas a stage needs just its name.
    for (const auto& [tag, sheet] :
         {std::pair(schema::Resource, &resources), {schema::Tower, &general}, {schema::Enemy, &general}})
        for (const auto* et : Tagged(tag))
            for (const char* form : {"=", "_plural=", "_desc="})
                EXPECT_NE(sheet->find("\n" + NameOf(et) + form), std::string::npos) << NameOf(et) << form;
    for (const auto* et : Tagged(schema::Stage))
        EXPECT_NE(general.find("\n" + NameOf(et) + "="), std::string::npos) << NameOf(et);
}

TEST_F(GameContentTest, EveryNamedTextExists) {
    const auto texts = ReadAllBakedTexts();
    // Loading the content in the fixture has put this archive into the device folder.
    Brickpack::BrickFile archive(content.host.DeviceFolder() / "GameData.zip");
    for (const Brickpack::BrickEntryMeta& entry : archive.Entries()) {  // a shop's catalog has no tag
        const auto* et = content.templates.GetEntityTemplateById(entry.id);
        // The kind of record that holds a text decides where the text is looked up. A
        // LocalizationKey names its sheet itself, IAPLocKeys belong to the shop's sheet and
        // LimitedTimeOfferComponent to a third. Texts in any other record aren't taken for keys
        // and are passed over.
        ForEachText(*et, [&](const auto& record, const std::string&, const std::string& key) {
            schema::LocalizationSheet sheet;
            if (const auto* named = dynamic_cast<const schema::LocalizationKey*>(&record))
                sheet = named->sheet();
            else if (dynamic_cast<const schema::IAPLocKeys*>(&record)) sheet = schema::Shop;
            else if (dynamic_cast<const schema::LimitedTimeOfferComponent*>(&record))
                sheet = schema::IAPLocalizationSheet;
            else return;
            const std::string name(SheetName(sheet));
            EXPECT_TRUE(texts->sheets().at(name).phrases().contains(FormatKey(key)))
                << NameOf(et) << " names " << key << ", which " << name << ".txt lacks";
        });
    }
}

// Else they would stay English, or the sheets would go on showing words that a designer has changed.
TEST_F(GameContentTest, TheWordsOfTemplatesAreAlsoInTheSheets) {
    const std::string general = "\n" + ReadTextResource("Localization/General").value();
    // Looks for the whole line between two line breaks, so that a changed ending is noticed: the
    // words Bow don't match a line that goes on as Bow of Fire. Empty words are passed over,
    // because a template lacks most of the components asked for below and those give empty texts.
    const auto expect = [&](const std::string& key, const std::string& words) {
        if (words.empty()) return;
        const std::string line = key + "=" + words;
        EXPECT_TRUE(general.find("\n" + line + "\n") != general.npos) << "General.txt lacks " << line;
    };
    // Walks through the whole range of tags, since the manager finds templates by tag. A template
    // with several tags is simply checked more than once.
    for (int tag = schema::EntityTag_MIN; tag <= schema::EntityTag_MAX; ++tag)
        for (const auto* et : Tagged(static_cast<schema::EntityTag>(tag))) {
            const schema::ComponentSet& parts = et->components();
            for (const auto& name : {parts.tower().tower_display_name(), parts.power_up().display_name(),
                                     parts.tower_utilities().display_name(), parts.chest().display_name()})
                expect(NameOf(et), name);
            for (const auto& description : {parts.tower().tower_description(), parts.power_up().description(),
                                            parts.tower_utilities().description()})
                expect(NameOf(et) + "_desc", description);
            expect(NameOf(et) + "_reward", parts.chest_assets().reward_display_name());
        }
    // The key of the map is the class number as text, so class 2 needs a line that starts with
    // tower_class_2=.
    for (const auto& [towerClass, display] :
         Components(KnownETs::GeneralConfigEtid).general_config().tower_class_displays())
        expect("tower_class_" + towerClass, display.display_name());
}

TEST_F(GameContentTest, EveryNamedPictureAndSoundExists) {
    for (int tag = schema::EntityTag_MIN; tag <= schema::EntityTag_MAX; ++tag)
        for (const auto* et : Tagged(static_cast<schema::EntityTag>(tag)))
            ForEachText(*et, [&](const auto&, const std::string& field, const std::string& text) {
                // Sounds are recognised by the end of the field's name, because their texts hold
                // neither folder nor extension. A text hit is looked up as Sounds/hit with .wav.
                if (field.ends_with("audio_id"))
                    EXPECT_TRUE(FindResource("Sounds/" + text, ".wav")) << NameOf(et) << ": " << text;
                // Pictures are recognised by the folder at the start of the text, whatever the
                // field is called, and anything else needs no file. Art/coin passes with
                // Art/coin.svg, Art/coin_0.svg or Art/coin.qml.
                if (!text.starts_with("Art/") && !text.starts_with("UI/")) return;
                // A moving picture is named without the number of its frame.
                EXPECT_TRUE(FindResource(text, ".svg") || FindResource(text + "_0", ".svg") ||
                            FindResource(text, ".qml"))
                    << NameOf(et) << ": " << text;
            });
}

}
