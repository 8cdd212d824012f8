// Content is downloaded, so a save may meet other stages and towers than those it was made with.
#include <algorithm>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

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
    ClearLostPlacements(*this);
    for (schema::PowerUpSlotState& slot : *record_->mutable_power_up_slot_states())
        if (!HasTemplate(schema::PowerUp, slot.power_up_etid())) slot.clear_power_up_etid();
    // The next bank takes over the savings.
    if (record_->has_piggy_bank_state() &&
        !HasTemplate(schema::PiggyBank, record_->piggy_bank_state().etid()))
        record_->mutable_piggy_bank_state()->clear_etid();

    // Daily cards that show what is gone are dealt anew at the next look.
    const auto isLost = [this](const schema::Grant& card) {
        return card.grant_subject_id() && !HasTemplate(schema::Resource, card.grant_subject_id());
    };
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
    std::vector<std::int32_t> chain(stageIndexByStage_.size());
    for (const auto& [stageEtid, position] : stageIndexByStage_) chain[position - 1] = stageEtid;

    // Whoever stands behind a new stage has passed it.
    const auto isReached = [&](std::int32_t stageEtid) {
        return stageEtid == record_->cur_stage_etid() || IsStageComplete(stageEtid);
    };
    const auto furthest = std::find_if(chain.rbegin(), chain.rend(), isReached);
    if (furthest != chain.rend())
        for (auto stage = furthest + 1; stage != chain.rend(); ++stage)
            (*record_->mutable_completed_stages())[*stage] = true;

    // The stage that is being won.
    const auto open =
        std::ranges::find_if_not(chain, [&](auto stageEtid) { return IsStageComplete(stageEtid); });
    const std::int32_t openStage = open == chain.end() ? chain.back() : *open;
    constexpr std::string_view StageCount = "stage_count";  // when the save last met its content
    if (!stageIndexByStage_.contains(record_->cur_stage_etid())) {
        log.Info("There is no stage ", record_->cur_stage_etid(), " any more, the player goes on in ",
                 openStage);
        // Another one in its place takes over the waves that were won there, but not one that followed it.
        const bool hasSuccessor = std::ssize(chain) >= GetCounterValue(StageCount);
        if (!hasSuccessor && open != chain.end() && !IsStageComplete(record_->cur_stage_etid()))
            record_->set_last_completed_wave_index(-1);
        record_->set_cur_stage_etid(openStage);
        record_->set_cur_wave_index(record_->last_completed_wave_index() + 1);
    }

    // Only the last stage's last wave stays where it is when it is won.
    const auto lastWaveIndex = [&](std::int32_t stageEtid) {
        const WaveNumbers waves = GetStageWaveNumbers(stageEtid);
        return std::max(waves.end - waves.start - 1, 0);
    };
    const std::int32_t lastWon = lastWaveIndex(openStage) - (openStage == chain.back() ? 0 : 1);
    record_->set_last_completed_wave_index(std::min(record_->last_completed_wave_index(), lastWon));
    record_->set_cur_wave_index(
        std::min(record_->cur_wave_index(), lastWaveIndex(record_->cur_stage_etid())));
    SetCounter(StageCount, static_cast<std::int32_t>(chain.size()));

    // Rounds of the last wave of all count only for whoever has won that one.
    if (openStage != chain.back() || record_->last_completed_wave_index() < lastWon) {
        record_->set_extra_wave_counter(0);
        record_->set_last_completed_extra_wave_index(std::min(record_->last_completed_extra_wave_index(), 0));
    }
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
