/*
 * Fills a sample content with an economy, rewards, achievements, a world to build and contests,
 * and sets a player down in it for tests. Most entities are written as protobuf text, pieced
 * together by small helpers that return fragments, and a few settings are changed afterwards
 * through Components. The constructor adds the content first, then gives the player gems, drops
 * the events this raised and seats the player in the global services. The destructor takes the
 * player out of the global state again.
 */
#include "player/meta_game.h"

#include <algorithm>

#include "common/texts/text.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

namespace {

using G = MetaGame;

std::string Costs(std::int32_t etid, std::int32_t amount) {
    return Text("{ requirement_type: ResourceRequirement check_type: GreaterThanOrEqualTo check_subject_id: ",
                etid, " check_amount: ", amount, " }");
}

std::string Timer(std::string_view name) {
    return Text("{ requirement_type: TimestampRequirement check_type: GreaterThanOrEqualTo check_subject: '",
                name, "' check_amount: 3600 }");
}

// The extra text goes inside the resource's braces, so it can hold only fields of a resource.
std::string Wallet(std::string_view more = "") {
    return Text("resource { storage: WalletStorageLocation max_value: 100000 ", more, " }");
}

// Scored by each new day; every tier pays one of the resource.
std::string Achievement(std::initializer_list<std::int32_t> goals, std::int32_t reward,
                        std::string_view more = "") {
    // The extra text lands inside the achievement, ahead of the tiers. Goals of {2, 5, 10} become
    // three tiers in that order, each with one goal and a reward of 1. Components that stand
    // beside the achievement have to be appended to the returned text instead, as Winter does.
    std::string text = Text("achievement { score_action { type: OpenAppNewDay } ", more);
    for (const std::int32_t goal : goals)
        text += Text(" tiers { goals { score: ", goal, " rewards ", Gives(reward, 1), " } }");
    return text + " }";
}

void AddEconomy(SampleContent& content) {
    // Energy starts at 5, which is also where regeneration stops, so some must be spent before any
    // comes back.
    content.Add(G::Energy, "e_energy",
                Wallet(R"(initial_value: 5 regenerate_resource_seconds: 3600 regenerate_resource_max_amount: 5
        regenerate_resource_reached_max_notification { notifications { title { key: "rested" } body { key: "energy_full" } } })"),
                {schema::Resource, schema::RegeneratingResource});
    content.Add(G::Experience, "e_experience", Wallet(), {schema::Resource});
    content.Add(G::Ribbons, "e_ribbons", Wallet(), {schema::Resource});
    content.Add(
        G::Planks, "e_planks",
        Wallet(Text("conversion_options { entity_template_id: ", G::Gems,
                    " conversion_type: LinearResourceConversionStrategy conversion_multiplier: 0.5 }")),
        {schema::Resource});

    // The last brace closes the item that the catalogue text opens before it. An item that ends
    // with this text must therefore leave its own brace open, while 'planks', which gives
    // something else, closes itself.
    const std::string hammer = " contents " + Gives(G::Hammers, 1) + " } ";
    // The items differ in what they ask for: two costs, a cost with a timer, a timer alone, empty
    // requirements, no requirements at all, or a purchase. The gem costs of 5 and 15 add up to
    // exactly the 20 gems that the constructor hands out.
    content.Add(G::Catalog, "e_catalog",
                Text("shop_catalog {", "contents { item_id: 'two_prices' requirements { cost ",
                     Costs(G::Gems, 5), " cost ", Costs(G::Coins, 100), " }", hammer,
                     "contents { item_id: 'hourly' requirements { cost ", Costs(G::Gems, 15), " cost ",
                     Timer("hourly"), " }", hammer, "contents { item_id: 'gift' requirements { cost ",
                     Timer("gift"), " }", hammer, "contents { item_id: 'unpriced' requirements {}", hammer,
                     "contents { item_id: 'ad_chest'", hammer,
                     "contents { item_id: 'pack' iap_entity_template_id: ", G::GemPack, hammer,
                     "contents { item_id: 'planks' contents ", Gives(G::Planks, 10), " } }"));
    content.Add(KnownETs::MainShopEtid, "e_shop",
                Text("shop { shelves { key: 'special' value { data_sources { static { entity_template_id: ",
                     G::Catalog, " } } } } }"));

    // The catalogue above already names this pack: entities refer to one another by number, so a
    // changed id must be changed through the same constant.
    content.Add(G::GemPack, "e_gem_pack", Text("iap { msrp_pennies: 499 grants ", Gives(G::Gems, 50), " }"),
                {schema::IAP});
    content.Add(
        G::Offer, "e_offer",
        "lto { duration_seconds: 3600 recur_frequency_seconds: 600 can_recur: true can_recur_success: true }",
        {schema::LTO});
    // Has no grants of its own, unlike the gem pack; it serves as the purchase that the bank below
    // names.
    constexpr std::int32_t Savings = 61500;
    content.Add(Savings, "e_savings", "iap { msrp_pennies: 199 }", {schema::IAP});
    content.Add(G::Bank, "e_bank",
                Text("piggy_bank { resource_etid: ", G::Gems,
                     " fill_amount: 100 purchase_amount: 60 iap_etid: ", Savings,
                     " purchase_reminder_cooldown: 86400 }"),
                {schema::PiggyBank});
    // Open for two days of each week from 3 January on.
    content.Add(
        KnownETs::FeatureProgressiveIAP, "e_progressive_offer",
        Text("feature {} progressive_iap { start_timestamp: 1767398400 duration: 172800 cooldown: 432000 "
             "item_lists {",
             " items { rewards ", Gives(G::Hammers, 1), " } items { iap_etid: ", G::GemPack, " rewards ",
             Gives(G::Hammers, 100), " } items { is_rv: true rewards ", Gives(G::Hammers, 2), " } } }"));
}

void AddRewards(SampleContent& content) {
    // The first level is empty and so has no threshold or reward. Reaching 10 experience pays 20
    // more, which is enough by itself for the next threshold of 20, so one gain can carry the
    // player up two levels.
    content.Add(KnownETs::FeaturePlayerLevel, "e_player_level",
                Text("feature {} level_config { xp_currency_id: ", G::Experience,
                     " levels {} levels { threshold: 10 rewards ", Gives(G::Experience, 20),
                     " } levels { threshold: 20 rewards ", Gives(G::Gems, 7), " } }"),
                {schema::LevelConfig});
    content.Add(G::Gift, "e_gift",
                Text("single_time_grant { grants ", Gives(G::Hammers, 9), " claim_requirements { unlock ",
                     Needs("gift"), " } }"));
    content.Add(G::AdLadder, "e_ad_ladder",
                Text("feature {} ad_ladder { duration_seconds: 86400 tiers { grants ", Gives(G::Hammers, 1),
                     " } tiers { grants ", Gives(G::Hammers, 2), " } }"),
                {schema::AdLadder});
    content.Add(KnownETs::FeatureW2EPrompt, "e_w2e_prompt",
                Text("ad_tuning { is_forced: true seconds_between_force: 600 } w2e_prompt { grant ",
                     Gives(G::Hammers, 1), " }"));

    std::string outcomes;
    // Five outcomes of one card each, with consecutive ids from FirstTowerCard on, so
    // SampleContent has to keep those five ids together.
    for (const std::int32_t card : {0, 1, 2, 3, 4})
        outcomes += Text(" outcomes { grants ", Gives(SampleContent::FirstTowerCard + card, 1), " }");
    content.Add(G::CardLoot, "e_card_loot",
                Text("loot_table { rolls { roll_type: Uniform roll_count: 1", outcomes, " } }"),
                {schema::LootTable});
    content.Add(G::Cards, "e_cards",
                Text("daily_bonus { time_of_day { local_hour: 8 reward_frequency_hours: 24 } random_cards { "
                     "card_count: 5 loot_table_entity_template_id: ",
                     G::CardLoot, " } }"));
    // The cooldown of 72000 seconds is 20 hours and the ladder resets after 24, so the next claim
    // can come before the reset. The cards above follow the local clock instead, at 8 o'clock.
    content.Add(G::VideoLadder, "e_video_ladder",
                Text("daily_bonus { last_claim_cooldown { variants { reward_frequency_seconds: 72000 } } "
                     "rv_ladder { rv_ladder_reset_seconds: 86400 free_reward ",
                     Gives(G::Hammers, 1), " rv_reward_ladder ", Gives(G::Hammers, 2), " rv_reward_ladder ",
                     Gives(G::Hammers, 3), " } }"));
}

void AddAchievements(SampleContent& content) {
    content.Add(KnownETs::FeatureAchievements, "e_achievements", "feature {}");
    content.Add(KnownETs::FeatureSeasonalAchievements, "e_seasons", "feature {}");
    content.Add(G::Visits, "e_visits", Achievement({2, 5, 10}, G::Ribbons), {schema::Achievement});
    content.Add(G::Streak, "e_streak", Achievement({3, 6}, G::Ribbons, "end_of_day { day_offset: 1 }"),
                {schema::Achievement});
    // Six days of goals and one of rest make a cycle of a week. With one day for each goal, the
    // three goals below, repeated twice, fill the six days exactly; another goal or a longer one
    // would upset that sum.
    content.Add(
        G::Goals, "e_goals",
        R"(achievement_group { start_timestamp: 1767225600 group_duration: 518400 group_cooldown: 86400
        achievement_duration: 86400 min_repeat_count: 2 daily_notif { key: "new_goal" } daily_notif_trigger_offset: 36000 })");
    for (const std::int32_t goal : {G::FirstGoal, G::SecondGoal, G::ThirdGoal}) {
        content.Add(goal, Text("e_goal_", goal),
                    Achievement({1}, G::Ribbons, Text("achievement_group_etid: ", G::Goals)),
                    {schema::Achievement});
        // The helper always writes OpenAppNewDay, so the goals of the group have their action
        // replaced once they are added.
        content.Components(goal).mutable_achievement()->mutable_score_action()->set_type(
            schema::CompleteMatch);
    }
    // The season lasts 864000 seconds, or ten days, while the second tier asks for 11. A player
    // who comes every day thus ends one day short, which is within the two days that the last
    // chance allows.
    content.Add(G::Winter, "e_winter",
                Achievement({3, 11}, G::Ribbons) + R"( feature {} seasonal_achievement {
        start_date { month: 1 day: 5 } duration_seconds: 864000 repeat_yearly: true
        allow_last_chance: true last_chance_allowance_days: 2 last_chance_coin_cost: 60 last_chance_seconds: 172800
        start_notif { key: "begins" } end_notif { key: "ends" } near_end_notifs { notif_loc { key: "hurry" } seconds_before_end: 86400 } })",
                {schema::Achievement, schema::SeasonalAchievement});
}

void AddWorld(SampleContent& content) {
    // Each task asks for 4 planks and pays 5 experience; the extra text adds to these fields and
    // doesn't replace them. The fence therefore lists planks twice, as 4 and as 2.
    const auto task = [&](std::int32_t etid, const std::string& more) {
        content.Add(etid, Text("e_task_", etid),
                    Text("task { group_id: 'garden' required_items { item_etid: ", G::Planks,
                         " amount: 4 } completion_rewards ", Gives(G::Experience, 5), more, " }"),
                    {schema::Task});
    };
    task(G::Fence, Text(" required_items { item_etid: ", G::Planks,
                        " amount: 2 } required_items { item_etid: ", G::Gift, " amount: 1 }"));
    task(G::Gate, Text(" required_completed_tasks: ", G::Fence));
    // The tasks form a chain: fence, gate, well. The first two pay 5 experience each, and their 10
    // just meet the threshold of the second level in AddRewards, which the well also requires.
    task(G::Well, Text(" required_completed_tasks: ", G::Gate, " required_level: 2"));
    // The group id must be the same as in the tasks above, since it is all that ties them to this
    // world.
    content.Add(G::World, "e_world", "task_world { task_group_id: 'garden' }");
    // The tuning entity is changed in place, so its other settings stay as they are. The world is
    // appended to whatever sequence is already there.
    auto& world = *content.Components(KnownETs::GlobalTuningEtid)
                       .mutable_global_tuning()
                       ->add_decoration_world_sequence();
    world.set_task_world_etid(G::World);
    *world.mutable_completion_rewards() = MakeResourceGrants(G::Gems, 30);
}

void AddCompetition(SampleContent& content) {
    content.Add(G::Table, "e_table", "table_stakes { buy_in: 20 reward_amount: 36 }");
    content.Add(KnownETs::FeatureLeaguesBooster, "e_league_booster", R"(feature {} league_booster {
        tiers { duration_seconds: 600 multiplier_percent: 25 can_activate_rv: true coin_cost: 40 }
        tiers { duration_seconds: 300 multiplier_percent: 50 coin_cost: 100 } })");
    auto& cost = *content.Components(KnownETs::GlobalTuningEtid)
                      .mutable_global_tuning()
                      ->mutable_teams()
                      ->mutable_team_create_cost();
    cost.set_requirement_type(schema::ResourceRequirement);
    cost.set_check_subject_id(G::Coins);
    cost.set_check_amount(70);
}

}

MetaGame::MetaGame() {
    for (const auto add : {AddEconomy, AddRewards, AddAchievements, AddWorld, AddCompetition}) add(*content);
    Hold(Gems, 20);
    // Holding the gems may raise events; taking them here and dropping them lets a test see only
    // what it causes itself.
    player->Events().TakeRaised();
    Seat();
}

MetaGame::~MetaGame() {
    FilledSlots::EmptyAll();
    GameState::Player = nullptr;
}

// Makes a new event bus and a new simulation on each call, so subscriptions to an earlier bus
// don't carry over. The player stays the same, with all that was held before.
void MetaGame::Seat() {
    GameState::Player = player;
    ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
    ServiceLocator::SimulationManager = std::make_shared<UnsavedSimulation>(player);
}

// The id must be one of those in AddEconomy's catalogue, because the result of the search is
// dereferenced without a check. The reference points into the content and lives no longer than it
// does.
const schema::ShopItem& MetaGame::Item(std::string_view id) const {
    return *std::ranges::find(content->Components(Catalog).shop_catalog().contents(), id,
                              &schema::ShopItem::item_id);
}

}
