// Content is downloaded, so a save may meet other stages and towers than those it was made with.
#include <algorithm>
#include <ranges>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "player/rules/level_manager.h"
#include "player/rules/upgrade_payments.h"
#include "player/stage_chain.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

namespace {

using Stage = StageChain::Stage;

// What the player has won since the last new beginning, by the numbers that the waves had then.
struct Standing {
    Stage open;  // the stage that was being won
    std::int32_t won = 0;
    bool hasWonAll = false;
    bool isOnTrip = false;  // to a stage or a wave that was won before
    std::int32_t next = 0;  // the present wave, or the one to which a trip leads back
};

// The road that the save last met.
StageChain RecallRoad(const Player& player) {
    const schema::Player& record = player.Record();
    const StageChain& today = player.Stages();
    std::vector<Stage> stages;
    const auto add = [&stages](std::int32_t etid, std::int32_t waves) {
        const std::int32_t start = stages.empty() ? 0 : stages.back().end;
        stages.push_back({etid, start, start + waves});
    };
    for (const schema::RoadStage& stage : record.road()) add(stage.stage_etid(), stage.waves());
    if (!stages.empty()) return {player, stages};

    // An older save doesn't know it. But if it counts extra waves, the last one that was won in the open
    // stage was the last of all, also if the stage has gone since.
    if (record.last_completed_extra_wave_index() <= 0) return today;
    for (const Stage& stage : today)
        if (player.IsStageComplete(stage.etid)) add(stage.etid, stage.Waves());
    std::int32_t open = record.cur_stage_etid();
    if (player.IsStageComplete(open)) {  // on a trip
        const auto next = today.FindOpen();
        open = next == today.end() ? 0 : next->etid;
    }
    add(open, record.last_completed_wave_index() + 1);
    return {player, stages};
}

void RememberRoad(schema::Player& record, const StageChain& road) {
    record.clear_road();
    for (const Stage& stage : road) {
        schema::RoadStage& remembered = *record.add_road();
        remembered.set_stage_etid(stage.etid);
        remembered.set_waves(stage.Waves());
    }
}

Standing StandingOn(const Player& player, const StageChain& road) {
    const schema::Player& record = player.Record();
    const std::int32_t end = road.CountWaves(), extraWaves = record.extra_wave_counter();
    const bool hasYetToReturn = record.waves_won_on_shorter_road() > 0;
    const auto open = road.FindOpen();
    Standing standing{.open = open == road.end() ? Stage{.start = end, .end = end} : *open};
    standing.won = standing.open.start + record.last_completed_wave_index() + 1;
    standing.hasWonAll = open != road.end() && (standing.won >= end || hasYetToReturn);
    if (hasYetToReturn) standing.won = record.waves_won_on_shorter_road();
    else if (standing.hasWonAll)
        standing.won = end - 1 + std::max({record.last_completed_extra_wave_index(), extraWaves, 1});

    const std::int32_t wave = standing.open.start + record.cur_wave_index() + 1;
    const bool isBeyond = standing.hasWonAll && !hasYetToReturn;
    // Whoever has just completed a stage is about to leave it.
    const bool isLeaving =
        !record.revisits_stage() && record.cur_wave_index() == 0 && record.last_completed_wave_index() < 0;
    standing.isOnTrip = record.cur_stage_etid() == standing.open.etid ? isBeyond && wave < end : !isLeaving;
    if (standing.isOnTrip) standing.next = isBeyond ? end + extraWaves : standing.won + 1;
    else standing.next = wave < end ? wave : wave + extraWaves;
    return standing;
}

// Of the road as it was or as it is.
bool IsPastTheEnd(const Player& player, const Standing& standing, const StageChain& road) {
    if (standing.hasWonAll) return true;
    const auto open = road.Find(standing.open.etid);
    if (open == road.end()) return road.FindOpen() == road.end();
    return open->start + player.Record().last_completed_wave_index() + 1 >= road.CountWaves();
}

void StayWithin(const Stage& stage, schema::Player& record) {
    record.set_cur_wave_index(std::min(record.cur_wave_index(), std::max(stage.Waves() - 1, 0)));
}

// There the wave's number is all that counts, so it stays, however long the road has become.
void GoOnAtNumber(Player& player, const Standing& standing, const StageChain& road) {
    schema::Player& record = player.Record();
    const auto open = road.Find(standing.open.etid);
    auto stage = road.FindByWave(standing.won + 1);
    if (stage == road.end()) --stage;
    if (open != road.end()) stage = std::max(stage, open);  // what was open stays open
    for (auto passed = road.begin(); passed != stage; ++passed)
        (*record.mutable_completed_stages())[passed->etid] = true;
    record.mutable_completed_stages()->erase(stage->etid);

    // What was won there stays won, also if other waves now come before it and have raised its numbers.
    const std::int32_t wonThere =
        standing.hasWonAll && stage == open ? std::min(stage->Waves(), standing.open.Waves()) : 0;
    const std::int32_t won = std::clamp(standing.won - stage->start, wonThere, stage->Waves());
    const std::int32_t end = road.CountWaves();
    const bool hasWonAll = stage->start + won == end;
    // The end's boss is then as strong as if it were another one.
    const bool hasYetToReturn = hasWonAll && standing.won < end;
    record.set_waves_won_on_shorter_road(hasYetToReturn ? standing.won : 0);
    record.set_last_completed_extra_wave_index(hasWonAll && !hasYetToReturn ? standing.won - end + 1 : 0);
    record.set_last_completed_wave_index(hasYetToReturn ? won - 2 : won - 1);
    record.set_extra_wave_counter(std::max(standing.next - end, 0));
    const auto visited = road.Find(record.cur_stage_etid());
    if (standing.isOnTrip && visited != road.end()) {
        StayWithin(*visited, record);
        record.set_revisits_stage(player.IsStageComplete(visited->etid));
        return;
    }
    record.set_cur_stage_etid(stage->etid);
    record.set_cur_wave_index(
        std::clamp(standing.next - stage->start - 1, 0, std::max(stage->Waves() - 1, 0)));
}

void GoOnInStage(Player& player, const Standing& standing, const StageChain& before, const StageChain& road) {
    schema::Player& record = player.Record();
    // Whoever stands behind a new stage, or has begun one there, has passed it.
    const auto isReached = [&](const Stage& stage) {
        return stage.etid == record.cur_stage_etid() || player.IsStageComplete(stage.etid) ||
               (stage.etid == standing.open.etid &&
                (standing.isOnTrip || record.last_completed_wave_index() >= 0));
    };
    bool isPassed = false;
    for (const Stage& stage : std::views::reverse(road)) {
        if (isPassed) (*record.mutable_completed_stages())[stage.etid] = true;
        isPassed = isPassed || isReached(stage);
    }

    auto open = road.FindOpen();
    if (open == road.end()) --open;
    // Another stage in its place takes over the waves that were won there, but not one that followed it.
    if (road.Find(standing.open.etid) == road.end() && before.Find(open->etid) != before.end())
        record.set_last_completed_wave_index(-1);
    if (road.Find(record.cur_stage_etid()) == road.end()) {
        log.Info("There is no stage ", record.cur_stage_etid(), " any more, the player goes on in ",
                 open->etid);
        record.set_cur_stage_etid(open->etid);
        record.set_cur_wave_index(record.last_completed_wave_index() + 1);
    }

    // Nobody is led past a boss at the end.
    const std::int32_t lastWon = std::max(open->Waves() - 2, -1);
    record.set_last_completed_wave_index(std::min(record.last_completed_wave_index(), lastWon));
    StayWithin(*road.Find(record.cur_stage_etid()), record);
    record.set_extra_wave_counter(0);
    record.set_last_completed_extra_wave_index(std::min(record.last_completed_extra_wave_index(), 0));
}

}

// Stages may have fewer than the player has opened. Their towers go back to the board, at the latest when it
// has room at a later start.
static void ClearLostPlacements(Player& player) {
    auto& placements = *player.Record().mutable_tower_placement_states();
    for (int i = player.GetMaxTowerPlacements(); i < placements.size(); ++i) {
        schema::TowerState* tower = player.GetTowerStateById(placements[i].placed_tower_id());
        if (!tower || player.IsMergeBoardFull()) continue;
        placements[i].clear_placed_tower_id();
        tower->set_tower_placement_index(-1);
        player.PlaceTowerOnMergeBoard(*tower, -1);
    }
}

void Player::FitToContent() {
    FitStanding();
    FitActiveTowers();
    PayBackLostTowers();
    UpgradePayments::PayBackLostItems(*this);
    ClearLostPlacements(*this);
    for (schema::PowerUpSlotState& slot : *record_->mutable_power_up_slot_states())
        if (!HasTemplate(schema::PowerUp, slot.power_up_etid())) slot.clear_power_up_etid();
    // The next bank takes over the savings.
    if (record_->has_piggy_bank_state() &&
        !HasTemplate(schema::PiggyBank, record_->piggy_bank_state().etid()))
        record_->mutable_piggy_bank_state()->clear_etid();

    const auto isLost = [this](const schema::Grant& card) {
        return card.grant_subject_id() && !HasTemplate(schema::Resource, card.grant_subject_id());
    };
    const auto isLostResource = [&](const schema::Grant& grant) {
        return grant.grant_type() == schema::ResourceGrant && isLost(grant);
    };
    for (const std::int32_t trackEtid : SortedKeys(record_->level_state()))
        if (std::ranges::any_of(record_->level_state().at(trackEtid).unseen_grants(), isLostResource))
            LevelManager::RenewUnseenRewards(*this, trackEtid);

    // Daily cards that show what is gone are dealt anew at the next look.
    for (auto& [bonusEtid, state] : *record_->mutable_daily_bonus()) {
        const schema::DailyBonusRandomCardsPersistentState& cards = state.random_cards();
        if (!cards.second_card_claimed() && (isLost(cards.first_card()) || isLost(cards.second_card()) ||
                                             std::ranges::any_of(cards.missed_cards(), isLost)))
            state.clear_random_cards();
    }
}

bool Player::HasTemplate(schema::EntityTag tag, std::int32_t etid) const {
    return std::ranges::any_of(GetEntityTemplatesByTag(tag),
                               [&](const auto* et) { return et->entity_template_id() == etid; });
}

void Player::FitStanding() {
    const StageChain before = RecallRoad(*this);
    const Standing standing = StandingOn(*this, before);
    const bool keepsNumber = IsPastTheEnd(*this, standing, *stages_);
    if (keepsNumber) GoOnAtNumber(*this, standing, *stages_);
    else GoOnInStage(*this, standing, before, *stages_);
    // Each boss beaten makes the next one weaker, so whoever comes from another road has as many behind them
    // as a newcomer.
    if (!std::ranges::equal(before, *stages_))
        record_->set_boss_waves_defeated(
            stages_->CountBosses(keepsNumber ? standing.won : stages_->CountWonWaves()));
    RememberRoad(*record_, *stages_);

    // Nobody completes a stage in its middle, so this is a visit, which older saves don't note.
    if (IsStageComplete(record_->cur_stage_etid()) && record_->cur_wave_index() > 0)
        record_->set_revisits_stage(true);
}

void Player::FitActiveTowers() {
    for (const std::int32_t key : SortedKeys(record_->active_towers())) {
        const auto towerClass = static_cast<schema::TowerClass>(key);
        const std::vector<std::int32_t>& towers = GetTowersInClass(towerClass);
        // Older saves know only the chosen one's place.
        const std::int32_t chosen =
            ValueOr(record_->active_tower_etids(), key, GetActiveTowerEtid(towerClass));
        const auto place = std::ranges::find(towers, chosen);
        SetActiveTower(towerClass,
                       place == towers.end() ? 0 : static_cast<std::int32_t>(place - towers.begin()));
        // The class is as open as its common tower, which may be a new one.
        if (IsUnlocked(chosen) && !record_->unlocked_items().contains(GetTowerEtid(towerClass, 0)))
            UnlockClass(towerClass);
    }
}

void Player::PayBackLostTowers() {
    std::vector<std::string> lost;
    BigDouble purchases;
    for (const schema::TowerState& tower : record_->tower_states()) {
        if (HasTemplate(schema::Tower, tower.tower_etid())) continue;
        lost.push_back(tower.tower_id());
        const std::int32_t merges = std::max(tower.merge_level() - record_->min_merge_level(), 0);
        purchases = purchases + Pow(BigDouble(2), merges);
    }
    if (lost.empty()) return;
    log.Info(lost.size(), " towers are no longer in the game and are paid back");
    for (const std::string& towerId : lost) RemoveTower(towerId);
    GrantBigResource(KnownETs::Coins, purchases * Progression::CalcTowerCost(*CurStage(), CurWaveNumber()),
                     CommandTime, GrantContextType::SellTower);
}

}
