// The acts of a designer that every live game sees, each under the saves of all kinds of players.
#include <gtest/gtest.h>
#include <map>
#include <optional>

#include "commands/battle/stage_commands.h"
#include "commands/battle/wave_commands.h"
#include "commands/run_command.h"
#include "content/game_content.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/progression.h"
#include "player/rules/missed_unlocks.h"
#include "player/stage_chain.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

// The authored game but for what a release changes.
class Release final : public IEntityTemplateProvider {
public:
    // Keeps a reference, so the wrapped provider must outlive this object. Copying a Release
    // shares that provider but gives the copy its own map of changes.
    explicit Release(const IEntityTemplateProvider& before) : before_(before) {}

    // Copies the template on the first change and returns the same copy later, because try_emplace
    // leaves an existing entry alone. The name must be known to before_, and the template must not
    // have been taken out by Remove, which leaves nothing to change.
    schema::ComponentSet& Change(std::string_view name) {
        const auto* et = before_.GetEntityTemplateByNameThisIsExpensive(name);
        auto& changed = changes_.try_emplace(et->entity_template_id(), *et).first->second;
        return *changed->mutable_components();
    }
    schema::StageComponent& Stage(std::string_view name) { return *Change(name).mutable_stage(); }
    // Copies the model as before_ has it, without changes made here. The new template can be found
    // by id or tag; names are resolved in before_, so the model's name still leads to the model.
    schema::ComponentSet& Add(std::int32_t etid, std::string_view like) {
        auto& added = changes_[etid] = *before_.GetEntityTemplateByNameThisIsExpensive(like);
        added->set_entity_template_id(etid);
        return *added->mutable_components();
    }
    // Empties the entry instead of erasing it: without an entry, the template in before_ would
    // show through again.
    void Remove(std::string_view name) {
        changes_[before_.GetEntityTemplateByNameThisIsExpensive(name)->entity_template_id()].reset();
    }

    // No entry means asking before_, a filled one gives the changed copy, an empty one gives null.
    // The pointer leads into the map and is no longer good once Remove empties that entry.
    const schema::EntityTemplate* GetEntityTemplateById(std::int32_t etid) const override {
        const auto change = changes_.find(etid);
        if (change == changes_.end()) return before_.GetEntityTemplateById(etid);
        return change->second ? &*change->second : nullptr;
    }
    const schema::EntityTemplate* GetEntityTemplateByNameThisIsExpensive(
        std::string_view name) const override {
        const auto* et = before_.GetEntityTemplateByNameThisIsExpensive(name);
        return et ? GetEntityTemplateById(et->entity_template_id()) : nullptr;
    }
    bool EntityTemplateExists(std::string_view name) const override {
        return GetEntityTemplateByNameThisIsExpensive(name) != nullptr;
    }
    std::vector<const schema::EntityTemplate*> GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                       bool includeAbstract) const override {
        // Changed ids are dropped from the base result first, then those still present and
        // carrying the tag are added back. So a changed template comes once, as its changed copy,
        // and a removed one not at all.
        auto found = before_.GetEntityTemplatesByTag(tag, includeAbstract);
        std::erase_if(found, [&](const auto* et) { return changes_.contains(et->entity_template_id()); });
        for (const auto& [etid, et] : changes_)
            if (et && std::ranges::find(et->tags(), tag) != et->tags().end()) found.push_back(&*et);
        return found;
    }
    std::string GetEntityTemplateName(std::int32_t etid) const override {
        return before_.GetEntityTemplateName(etid);
    }

private:
    const IEntityTemplateProvider& before_;
    // Callers such as MoveGrant hold references to two entries at once, so inserting one must not
    // move another, which std::map guarantees.
    std::map<std::int32_t, std::optional<schema::EntityTemplate>> changes_;
};

constexpr std::int32_t NewStage = 60001, NewTower = 60002, NewPowerUp = 60003, NewCard = 60004;

// Sets a new player up on the save, then gives it what it has missed. The shared_ptr has an empty
// owner, so it does not keep content alive: content must outlive the player. The save comes by
// value, so a caller may pass the record of the very player replaced here.
void Start(SampleGame& game, schema::Player save, const IEntityTemplateProvider& content) {
    game.player = std::make_shared<Player>(std::make_unique<schema::Player>(std::move(save)));
    game.player->Init({std::shared_ptr<void>(), &content}, game.Now());
    game.player->InitializeExperiments();
    GrantMissedUnlocks(*game.player);
}

schema::Player Newcomer() { return SampleGame().player->Create(SteppedClock().UtcNow(), 7)->Record(); }

// The road that players know who stand past its 80 waves.
Release EndAtWave80(const IEntityTemplateProvider& content) {
    Release release(content);
    release.Stage("e_gorvins_deep").clear_next_stage_etid();
    return release;
}

// The last wave of the last stage is won again and again.
void GoToWave(SampleGame& game, int wave) {
    // The jump goes no further than wave 80, the end of the road; wins of the repeated last wave
    // carry the number on. For 84 it jumps to 80, then completes waves until CurWaveNumber is 84.
    game.player->ProgressWaves(std::min(wave, 80));
    while (game.player->CurWaveNumber() < wave) Execute(game, WaveCompleteCommand::Create());
}

void VisitTheFirstStage(SampleGame& game) {
    Execute(game, SetStageCommand::Create(KnownETs::FirstStageEtid));
    for (int i = 0; i < 3; ++i) Execute(game, WaveCompleteCommand::Create());
}

// MergeFrom appends, so the target wave keeps its own grants. Indices count from 0: 23 is a
// stage's 24th wave. The copy must come before the clear.
void MoveGrant(schema::StageComponent& from, int fromWave, schema::StageComponent& to, int toWave) {
    to.mutable_waves(toWave)->mutable_wave_complete_grants()->MergeFrom(
        from.waves(fromWave).wave_complete_grants());
    from.mutable_waves(fromWave)->clear_wave_complete_grants();
}

struct PlayerKind {
    const char* name;
    void (*play)(SampleGame&);
};

// clang-format off
constexpr PlayerKind PlayerKinds[] = {
    {"a beginner in mid-fight", [](SampleGame& game) { GoToWave(game, 8); game.player->Record().set_wave_kill_count(5); }},
    {"at wave 40", [](SampleGame& game) { GoToWave(game, 40); }},
    {"at wave 40, on a trip", [](SampleGame& game) { GoToWave(game, 40); VisitTheFirstStage(game); }},
    {"at wave 66, on a trip", [](SampleGame& game) { GoToWave(game, 66); VisitTheFirstStage(game); }},
    {"a member at wave 70", [](SampleGame& game) { GoToWave(game, 70); game.player->Record().set_gratis_account(true); }},
    {"at wave 84", [](SampleGame& game) { GoToWave(game, 84); }},
    {"at wave 84, on a trip", [](SampleGame& game) { GoToWave(game, 84); VisitTheFirstStage(game); }},
    {"at wave 89", [](SampleGame& game) { GoToWave(game, 89); }},
    {"at wave 300", [](SampleGame& game) { GoToWave(game, 300); }},
    {"at wave 300, on a trip", [](SampleGame& game) { GoToWave(game, 300); VisitTheFirstStage(game); }},
    {"begun anew", [](SampleGame& game) { GoToWave(game, 150); Execute(game, PrestigeCommand::Create(true)); GoToWave(game, 3); }},
};
// clang-format on

struct Act {
    const char* name;
    void (*change)(Release&);
};

void AddStageAfter(Release& game, std::string_view before) {
    schema::StageComponent& stage = *game.Add(NewStage, "e_mirefen").mutable_stage();
    // The old link must be read before it is replaced below, or the new stage would point to
    // itself. Behind the last stage there is no link to take over, so the new stage ends the road.
    stage.set_next_stage_etid(game.Stage(before).next_stage_etid());
    // Keeps the first 10 waves: a stage of 24 would lose 14. With fewer than 10 the count would be
    // negative.
    stage.mutable_waves()->DeleteSubrange(10, stage.waves_size() - 10);
    for (schema::WaveConfig& wave : *stage.mutable_waves()) wave.clear_wave_complete_grants();
    game.Stage(before).set_next_stage_etid(NewStage);
}

void SetShelfPrice(Release& game, int cardsMoreForEachLevel) {
    game.Change("e_merge_board_slot")
        .mutable_upgrade_cost()
        ->mutable_upgrade_cost_curves(0)
        ->set_card_cost_inc(cardsMoreForEachLevel);
}

void ReplaceCommonTower(Release& game) {
    game.Add(NewTower, "e_toadstool_flask");
    game.Remove("e_toadstool_flask");
}

void AddPowerUp(Release& game) {
    game.Add(NewPowerUp, "e_thunder_nut").mutable_bidirectional_etid_link()->set_etid(NewCard);
    game.Add(NewCard, "e_powerup_3").mutable_bidirectional_etid_link()->set_etid(NewPowerUp);
    // Index 5 is the stage's sixth wave. A save at wave 40 is long past it, so the card has to
    // come with the load, not through play.
    schema::Grant& card =
        *game.Stage("e_hollow_path").mutable_waves(5)->mutable_wave_complete_grants()->Add();
    card.set_grant_type(schema::ResourceGrant);
    card.set_grant_subject_id(NewCard);
    card.set_grant_amount(1);
}

constexpr Act Acts[] = {
    {"nothing", [](Release&) {}},
    {"a stage behind the last", [](Release& game) { AddStageAfter(game, "e_gorvins_deep"); }},
    {"the long road behind the last",
     [](Release& game) {
         const auto* next = game.GetEntityTemplateByNameThisIsExpensive("e_glowcap_caves");
         game.Stage("e_gorvins_deep").set_next_stage_etid(next->entity_template_id());
     }},
    {"a wave behind the last",
     [](Release& game) {
         schema::StageComponent& stage = game.Stage("e_gorvins_deep");
         *stage.add_waves() = schema::WaveConfig(stage.waves(0));
     }},
    {"a stage before the last", [](Release& game) { AddStageAfter(game, "e_frostmere"); }},
    {"a wave out of the first stage",
     [](Release& game) { game.Stage("e_hollow_path").mutable_waves()->DeleteSubrange(4, 1); }},
    {"the last stage shortened",
     [](Release& game) { game.Stage("e_gorvins_deep").mutable_waves()->DeleteSubrange(2, 5); }},
    {"a placement sooner",
     [](Release& game) { MoveGrant(game.Stage("e_amber_orchard"), 6, game.Stage("e_mirefen"), 23); }},
    {"a shelf sooner",
     [](Release& game) { MoveGrant(game.Stage("e_amber_orchard"), 11, game.Stage("e_mirefen"), 23); }},
    {"a cheaper shelf", [](Release& game) { SetShelfPrice(game, 1); }},
    {"a dearer shelf", [](Release& game) { SetShelfPrice(game, 3); }},
    {"more places to begin with",
     [](Release& game) {
         for (const char* utility : {"e_merge_board_slot", "e_power_up_slot"}) {
             schema::TowerUtilitiesComponent& places = *game.Change(utility).mutable_tower_utilities();
             places.set_starting_value(places.starting_value() + 2);
         }
     }},
    {"a power-up", AddPowerUp},
    {"a rare tower out", [](Release& game) { game.Remove("e_nettle_kettle"); }},
    {"another common tower", ReplaceCommonTower},
};

// The number of the next wave that pays.
int NextPaidWave(const Player& player) {
    // Looks at the first incomplete stage, or the last one, not at the current stage, so a trip
    // does not count. If 70 waves lie before a stage that ends at 80, a last completed index of -1
    // gives 71 and 8 gives 80; 9 would give 81, so the extra waves are added to 80 instead.
    const schema::Player& record = player.Record();
    std::int32_t stage = KnownETs::FirstStageEtid;
    const auto next = [&] {
        return player.GetEntityTemplateById(stage)->components().stage().next_stage_etid();
    };
    while (player.IsStageComplete(stage) && next()) stage = next();
    const auto [start, end] = player.GetStageWaveNumbers(stage);
    const int wave = start + record.last_completed_wave_index() + 2;
    return wave <= end ? wave : end + std::max(record.last_completed_extra_wave_index(), 0);
}

// As the map shows it.
bool IsOpen(const Player& player, std::int32_t stageEtid) {
    // The first stage is open and has no predecessor for std::prev. A later one needs the stage
    // before it in this player's own chain complete, so a newly inserted stage must count as
    // complete for whoever had already reached the next.
    const auto stage = player.Stages().Find(stageEtid);
    return stage == player.Stages().begin() || player.IsStageComplete(*std::prev(stage));
}

// In the shelf and in hand, as far as they are of use.
int CountShelfCards(const Player& player) {
    // Adds the price of the levels already bought to the cards in hand, capped at the price of all
    // levels. With prices 2, 4 and 6 up to level 4, a player at level 3 with 1 card has 1 + 2 + 4
    // = 7; with 20 cards in hand it is 12, not 26.
    const schema::EntityTemplate& shelf = *player.GetUtilityByType(schema::MergeBoardSlot);
    const schema::UpgradeCostComponent& cost = shelf.components().upgrade_cost();
    const std::int32_t etid = shelf.entity_template_id();
    int cards = player.GetResourceValue(player.GetLinkedEtid(etid), player.CommandTime, true);
    int needed = 0;
    for (int level = 1; level < cost.max_level(); ++level) {
        const int price = Progression::CalcCardCost(cost, level);
        needed += price;
        if (level < player.GetUpgradeLevel(etid)) cards += price;
    }
    return std::min(cards, needed);
}

}

// Loads each old save under each changed content and compares it with its former self and with a
// newcomer who plays that content. It is then loaded once more, and finally under the old content
// again.
TEST(NextRelease, LeavesEverybodyTheirOwnAndBringsWhatIsNew) {
    const GameContent authored;
    const Release content = EndAtWave80(authored.templates);
    for (const PlayerKind& kind : PlayerKinds) {
        SampleGame game;
        Start(game, Newcomer(), content);
        kind.play(game);
        const schema::Player save = game.player->Record();
        const std::shared_ptr<Player> before = game.player;
        // The road ends at 80, so a number above 81 comes from repeats of the last wave. Waves put
        // in or taken out before that must not shift it.
        const bool isPastTheEnd = NextPaidWave(*before) > 81;

        for (const Act& act : Acts) {
            SCOPED_TRACE(Text(kind.name, ", ", act.name));
            Release release = content;
            act.change(release);
            Start(game, save, release);
            const std::shared_ptr<Player> after = game.player;
            const Player& player = *after;
            const schema::Player fitted = player.Record();

            // Where they stood
            const std::int32_t stage = save.cur_stage_etid();
            // If a wave goes from the first stage, later stages start one earlier: moved is -1,
            // and a player at wave 40 stands at 39. On a trip to the first stage moved is 0.
            const int moved =
                player.GetStageWaveNumbers(stage).start - before->GetStageWaveNumbers(stage).start;
            EXPECT_EQ(player.CurWaveNumber(), before->CurWaveNumber() + (isPastTheEnd ? 0 : moved));
            if (isPastTheEnd) EXPECT_GE(NextPaidWave(player), NextPaidWave(*before)) << "nothing pays twice";
            EXPECT_EQ(fitted.wave_kill_count(), save.wave_kill_count());
            for (const auto& [etid, isComplete] : save.completed_stages())
                EXPECT_TRUE(player.IsStageComplete(etid)) << etid;
            for (const std::int32_t etid : StageChain(*before))
                if (IsOpen(*before, etid)) EXPECT_TRUE(IsOpen(player, etid)) << etid;

            // What they had
            for (int i = 0; i < schema::TowerClassCount; ++i)
                EXPECT_GE(player.IsTowerClassUnlocked(schema::TowerClass(i)),
                          before->IsTowerClassUnlocked(schema::TowerClass(i)));
            for (const std::int32_t etid : {KnownETs::Coins, KnownETs::PremiumCurrency, KnownETs::Scrolls})
                EXPECT_GE(player.GetResourceValue(etid, game.Now(), true),
                          before->GetResourceValue(etid, game.Now(), true));

            // What whoever plays the new road finds behind that wave
            SampleGame other;
            Start(other, Newcomer(), release);
            const bool hasBegunAnew = save.prestige_count() > 0;
            // The act that shortens the last stage leaves 80 - 5 = 75 waves, so 75 is the farthest
            // wave that exists under all acts. After a prestige NextPaidWave starts low again, so
            // the highest wave ever reached is the measure for what was kept.
            GoToWave(other, std::min(hasBegunAnew ? player.HighestWaveNumber() : NextPaidWave(player), 75));
            const Player& newcomer = *other.player;
            EXPECT_GE(fitted.tower_placement_states_size(), newcomer.Record().tower_placement_states_size());
            EXPECT_GE(CountShelfCards(player), CountShelfCards(newcomer));
            const auto countMorePlaces = [&](schema::TowerUtilityType type) {
                const auto countFirst = [&](const Player& of) {
                    return of.GetUtilityByType(type)->components().tower_utilities().starting_value();
                };
                return countFirst(player) - countFirst(*before);
            };
            EXPECT_EQ(fitted.mb_cell_states_size(),
                      save.mb_cell_states_size() + countMorePlaces(schema::MergeBoardSlot));
            EXPECT_EQ(fitted.power_up_slot_states_size(),
                      save.power_up_slot_states_size() + countMorePlaces(schema::PowerUpSlot));
            // Left out after a prestige, which locks towers again until their waves are won anew.
            // Power-ups are still compared for those players.
            for (int i = 0; i < schema::TowerClassCount && !hasBegunAnew; ++i)
                EXPECT_GE(player.IsTowerClassUnlocked(schema::TowerClass(i)),
                          newcomer.IsTowerClassUnlocked(schema::TowerClass(i)));
            for (const auto* powerUp : release.GetEntityTemplatesByTag(schema::PowerUp, false))
                EXPECT_GE(player.IsUnlocked(powerUp->entity_template_id()),
                          newcomer.IsUnlocked(powerUp->entity_template_id()));

            // Once
            Start(game, fitted, release);
            // Sizes are compared because protobuf may write map entries in a different order. A
            // raised number can take up the same bytes, so the shelf cards are counted as well.
            EXPECT_EQ(game.player->Record().SerializeAsString().size(), fitted.SerializeAsString().size());
            EXPECT_EQ(CountShelfCards(*game.player), CountShelfCards(player));

            // And back, if the release is taken back or another device lacks it
            Start(game, fitted, content);
            EXPECT_EQ(game.player->CurWaveNumber(), before->CurWaveNumber());
            EXPECT_EQ(NextPaidWave(*game.player), NextPaidWave(*before));
        }
    }
}

TEST(NextRelease, BringsTowersAgainstFlyersBackToWhoeverHasBegunAnewAndWonTheirWaveBefore) {
    const GameContent content;
    Release before = EndAtWave80(content.templates);
    // Index 4 is the fifth wave. Without its grants, the player wins it under the old content and
    // gets nothing for it.
    before.Stage("e_hollow_path").mutable_waves(4)->clear_wave_complete_grants();
    // At wave 5 the fifth wave is not yet won in the new run, though it was before the prestige,
    // so the towers stay locked. At wave 6 it is won, and the load has to make up for the grants.
    for (const auto& [wave, isBack] : {std::pair(5, false), {6, true}}) {
        SampleGame game;
        Start(game, Newcomer(), before);
        GoToWave(game, 150);
        Execute(game, PrestigeCommand::Create(true));
        while (game.player->CurWaveNumber() < wave) Execute(game, WaveCompleteCommand::Create());
        // The record is copied into the parameter before Start replaces the player that owns it.
        Start(game, game.player->Record(), content.templates);
        for (const char* name : {"e_petal_pinwheel", "e_orchid_organ"}) {
            const auto* tower = content.templates.GetEntityTemplateByNameThisIsExpensive(name);
            EXPECT_EQ(game.player->IsUnlocked(tower->entity_template_id()), isBack) << name << " at " << wave;
        }
    }
}
