/*
 * Builds a small set of game content in memory and starts a player on it, so that tests need no
 * content files. The constructor writes each template as protobuf text, Add parses it into a map
 * by id, and the lookups answer from that map and a second one of names. Templates refer to one
 * another by number inside the text, where the header's constants can't be used, so a changed id
 * has to be changed in both places. SampleGame ties the content to a clock and a player, and
 * Reload rebuilds the player from its record.
 */
#include "player/sample_content.h"

#include <algorithm>
#include <google/protobuf/text_format.h>
#include <stdexcept>

#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Both stages start from this text. The ids in it are Enemy (60040), Boss (60041) and SecondStage
// (60001); parsing checks field names and syntax, not whether an id exists. The boss wave comes
// last, and SecondStage relies on the order of the waves when it drops the first.
constexpr std::string_view FirstStage = R"(stage {
    path { position: [-400, 900] } path { position: [400, 900] } path { position: [400, -300] }
    tower_positions: [-200, 700, 0, 700, 200, 700, 200, 400, 200, 100, 200, -200]
    merge_boards { position: [0, -800] rows: 2 cols: 3 cell_size: [150, 150] }
    base_wave_power: 1000 wave_pl_exp_mult: 0.06 wave_pl_sin_mult: 0.1 wave_pl_lin_mult: 0.02
    enemy_health_exp_mult: 0.04 enemy_health_lin_mult: 0.01
    base_coin_reward: 30 coin_reward_mult: 0.02 base_tower_cost: 10 tower_cost_mult: 0.02 boss_factor_mult: 15
    allowed_escapes: 5 untargetable_percentage: 0.05 default_wave_spawn_duration: 10 max_enemy_spawn_cooldown: 2
    waves { enemies { etid: 60040 value: 1 } }
    waves { enemies { etid: 60040 value: 1 } wave_complete_grants { grant_type: ResourceGrant grant_subject_id: 53035 grant_amount: 5 } }
    waves { enemies { etid: 60041 } is_boss_wave: true wave_complete_grants { grant_type: TowerPlacement grant_amount: 1 } }
    next_stage_etid: 60001
})";

// Class and rarity go in as enumerator names, which is how the text format reads enums. The
// projectile is fixed to 60030, and card is the id of the resource that the tower links to.
std::string Tower(std::string_view towerClass, std::string_view rarity, std::int32_t card) {
    return Text("tower { range: 300 rate_of_fire: 1 projectile_etid: 60030 tower_class: ", towerClass,
                " tower_rarity: ", rarity,
                " ml_damage_mult: 1 ml_range_mult: 0.05 ml_speed_mult: -0.05 tl_damage_mult: 0.1 }"
                " upgrade_cost { max_level: 5 upgrade_cost_curves { curve_min_level: 1 card_cost_inc: 1 "
                "base_upgrade_currency_cost: 10 upgrade_currency_inc: 5 upgrade_currency_modifier: 1 } }"
                " bidirectional_etid_link { etid: ",
                card, " }");
}

// Utilities made here link to the same card, 60052, which has no link back to them.
std::string Utility(std::string_view type, std::int32_t startingValue) {
    return Text("tower_utilities { type: ", type, " starting_value: ", startingValue,
                " } upgrade_cost { max_level: 3 upgrade_cost_curves { min_card_cost: 1 } }"
                " bidirectional_etid_link { etid: 60052 }");
}

// The text in more lands inside the resource braces. A link is a component of its own, so callers
// append it after the returned text instead.
std::string Resource(std::int32_t initialValue, std::string_view more = "") {
    return Text("resource { storage: WalletStorageLocation max_value: 1000 initial_value: ", initialValue,
                " ", more, " }");
}

}

SampleContent::SampleContent() {
    // Field names must match the schema letter for letter, offline_coin_mutliplier included, or
    // Add throws and the content can't be constructed.
    Add(KnownETs::GeneralConfigEtid, "e_general_config", R"(general_config {
        starting_towers: 2 scrolls_base_cost: 2 scrolls_inc_cost: 3 scrolls_dmg_mult: 0.5
        coin_boost_duration: 600 coin_boost_stack: 3 coin_boost_multiplier: 1
        tower_boost_duration: 300 tower_boost_stack: 2 auto_merge_duration: 120
        tower_boost_damage_multiplier: 1 tower_boost_speed_multiplier: -0.5 tower_boost_range_multiplier: 0.1
        offline_coins_per_hour: 100 offline_coin_mutliplier: 0.02 offline_coin_max_duration: 8
        boss_booster_health: 0.5 lesser_boss_booster_health: 0.75 resistance_percentage: 0.5
        tpl_base: 100 tpl_display_val_1: 2 tpl_display_val_2: 5 })",
        {schema::GeneralConfig});
    // 60081 is SubscriberGrants, the list that the daily subscriber gift is taken from.
    Add(KnownETs::GlobalTuningEtid, "e_global_tuning",
        "global_tuning { subscriber_reward_grant_list: 60081 }");
    Add(KnownETs::FirstStageEtid, "e_stage_1", std::string(FirstStage), {schema::Stage});
    // The second stage is the first one's text with two edits made after parsing: it leads to no
    // further stage, and it loses its first wave, which leaves the grant wave and the boss wave.
    // Add has to come first, because Components throws for an id that isn't there.
    Add(SecondStage, "e_stage_2", std::string(FirstStage), {schema::Stage});
    Components(SecondStage).mutable_stage()->clear_next_stage_etid();
    Components(SecondStage).mutable_stage()->mutable_waves()->DeleteSubrange(0, 1);

    for (const auto towerClass : {schema::Normal, schema::Poison, schema::Freeze, schema::Splash,
                                  schema::LongRange, schema::AntiAir}) {
        const std::string& name = schema::TowerClass_Name(towerClass);
        // The normal tower has an id that the game's code knows; the others are 60010 plus the
        // class value. Poison, for example, is tower 60011 with card 60021.
        const std::int32_t tower =
            towerClass == schema::Normal ? KnownETs::FirstTowerEtid : 60010 + towerClass;
        Add(tower, "e_tower_" + name, Tower(name, "Common", FirstTowerCard + towerClass), {schema::Tower});
        // The card links back to the tower, so the pair can be followed from either end.
        Add(FirstTowerCard + towerClass, "e_card_" + name,
            Resource(0) + Text(" bidirectional_etid_link { etid: ", tower, " }"),
            {schema::Resource, schema::TowerCardResource});
    }
    // A second tower of the normal class, told apart by its rarity. The literal 60016 in its
    // card's link is RareTower and has to follow that constant.
    Add(RareTower, "e_tower_rare", Tower("Normal", "Rare", RareTowerCard), {schema::Tower});
    Add(RareTowerCard, "e_card_rare", Resource(0) + " bidirectional_etid_link { etid: 60016 }",
        {schema::Resource, schema::TowerCardResource});

    Add(Projectile, "e_projectile",
        "projectile { damage_type: DamageTypeNormal impact_damage: 2 projectile_speed: 2000 }",
        {schema::Projectile});
    Add(Enemy, "e_enemy", "enemy { health: 10 speed: 100 power_mult: 0.1 }", {schema::Enemy});
    Add(Boss, "e_boss", "enemy { health: 10 speed: 50 power_mult: 0.1 }", {schema::Enemy});

    Add(MergeBoardSlots, "e_merge_board_slots", Utility("MergeBoardSlot", 4), {schema::TowerUtilities});
    Add(PowerUpSlots, "e_power_up_slots", Utility("PowerUpSlot", 1), {schema::TowerUtilities});
    Add(KnownETs::MinMergeLevel, "e_min_merge_level", Utility("MinMergeLevel", 1), {schema::TowerUtilities});
    Add(UtilityCard, "e_card_utility", Resource(0), {schema::Resource});
    // 60030 is Projectile and 60061 is PowerUpCard, whose own link leads back here to 60060.
    Add(PowerUp, "e_power_up",
        "power_up { cooldown: 30 modifiers { scaling_type: Exponential } projectile_select { "
        "projectile_etid: 60030 } }"
        " upgrade_cost { upgrade_cost_curves { min_card_cost: 3 } } bidirectional_etid_link { etid: 60061 }",
        {schema::PowerUp});
    Add(PowerUpCard, "e_card_power_up", Resource(0) + " bidirectional_etid_link { etid: 60060 }",
        {schema::Resource});

    // Written out in full because Resource caps a balance at 1000, while coins may reach the
    // largest 32-bit signed value.
    Add(KnownETs::Coins, "e_coins",
        "resource { is_big: true storage: WalletStorageLocation initial_value: 100 max_value: 2147483647 }",
        {schema::Resource, schema::ResourceWithIV});
    Add(KnownETs::PremiumCurrency, "e_premium_currency", Resource(20),
        {schema::Resource, schema::ResourceWithIV});
    Add(KnownETs::ScoreCurrency, "e_score", Resource(0), {schema::Resource});
    Add(KnownETs::UpgradeCurrency, "e_hammers", Resource(0), {schema::Resource});
    Add(KnownETs::Scrolls, "e_scrolls", Resource(0), {schema::Resource});

    // Opening leads from the chest to loot table 60071, whose single outcome grants 5 of 60026,
    // the rare tower's card.
    Add(Chest, "e_chest", "chest { loot_table_etid: 60071 }", {schema::Chest});
    Add(ChestLoot, "e_chest_loot", R"(loot_table { rolls { roll_type: All outcomes {
        grants { grant_type: ResourceGrant grant_subject_id: 60026 grant_amount: 5 } } } })",
        {schema::LootTable});
    // Tests count on these numbers: a payment adds 999 cents to the subscription spend, and the
    // plan's term is 7 days.
    Add(Subscription, "e_subscription",
        R"(iap { msrp_pennies: 999 subscription_duration_days: 7 subscription_group_id: "VipSubscription" })",
        {schema::IAP});
    Add(SubscriberGrants, "e_subscriber_grants",
        "grant_list { grants { grant_type: ResourceGrant grant_subject_id: 49777 grant_amount: 3 } }");

    // GreaterThan excludes the amount itself, so wave number 3 is not enough and 4 is.
    Add(KnownETs::MapFeature, "e_feature_map", R"(feature { requirements { unlock {
        requirement_type: WaveNumberRequirement check_type: GreaterThan check_amount: 3 } } })",
        {schema::Feature});
    // The requirement type is spelled as the schema's enumerator is; another spelling would fail
    // to parse.
    Add(KnownETs::AutoAutoMerge, "e_feature_auto_auto_merge",
        "feature { requirements { unlock { requirement_type: Unachieveable } } }", {schema::Feature});
}

schema::EntityTemplate& SampleContent::Add(std::int32_t etid, std::string name, const std::string& components,
                                           std::initializer_list<schema::EntityTag> tags) {
    // Assigning an empty template first drops the old components and tags when an id is added
    // again. The map's nodes don't move, so references and pointers to a template stay valid while
    // others are added, and later edits through Components show through them.
    schema::EntityTemplate& et = templates_[etid] = {};
    et.set_entity_template_id(etid);
    et.mutable_tags()->Add(tags.begin(), tags.end());
    // The name is stored before parsing because the exception's message reads it back.
    names_[etid] = std::move(name);
    if (!google::protobuf::TextFormat::ParseFromString(components, et.mutable_components()))
        throw std::invalid_argument("The sample content has a mistake in " + names_[etid]);
    return et;
}

const schema::EntityTemplate* SampleContent::GetEntityTemplateById(std::int32_t etid) const {
    const auto found = templates_.find(etid);
    return found == templates_.end() ? nullptr : &found->second;
}

const schema::EntityTemplate* SampleContent::GetEntityTemplateByNameThisIsExpensive(
    std::string_view name) const {
    // The names are keyed by id, so this walks through them in id order; if two templates shared a
    // name, the lower id would win.
    const auto found =
        std::ranges::find(names_, name, [](const auto& entry) { return std::string_view(entry.second); });
    return found == names_.end() ? nullptr : GetEntityTemplateById(found->first);
}

bool SampleContent::EntityTemplateExists(std::string_view name) const {
    return GetEntityTemplateByNameThisIsExpensive(name) != nullptr;
}

// The flag for abstract templates has no effect here. Matches come in ascending id order, and the
// pointers belong to this object.
std::vector<const schema::EntityTemplate*> SampleContent::GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                                  bool) const {
    std::vector<const schema::EntityTemplate*> found;
    for (const auto& [etid, et] : templates_)
        if (std::ranges::find(et.tags(), tag) != et.tags().end()) found.push_back(&et);
    return found;
}

std::string SampleContent::GetEntityTemplateName(std::int32_t etid) const {
    const auto found = names_.find(etid);
    return found == names_.end() ? "unknown" : found->second;
}

// Now() reads the clock while player is being initialised, which works because clock is declared
// before player in the struct. The seed is set before Init so that whatever Init rolls is the same
// in each run, too.
SampleGame::SampleGame(std::int64_t playerId) : player(Player::Create(Now(), playerId)) {
    player->Record().set_global_rng_seed(1);
    player->Init(content, Now());
}

void SampleGame::Reload() {
    // The new player gets a copy of the record, seed and progress included, and nothing of what
    // the old object held outside it. A Player& taken before the call must not be used afterwards,
    // since the old player may be gone.
    player = std::make_shared<Player>(std::make_unique<schema::Player>(player->Record()));
    player->Init(content, Now());
}

}
