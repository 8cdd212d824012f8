/*
 * Manages the player's towers: which ones exist per class, which is active, and where each owned
 * tower stands. An owned tower is a TowerState in the record, and a merge board cell or placement
 * refers to it by id, while the tower holds the index of that cell or placement. Both sides must
 * change together, and towerPositions_ must match the order of the tower states. SetupTowers fills
 * the class lists and that index, so it has to run before the lookups.
 */
#include <algorithm>

#include "common/texts/text.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

// Groups the towers by class and orders each class by rarity, then by etid. That order gives tower
// indexes their meaning, including those saved in active_towers, so another sort key would make
// saved indexes point to other towers.
void Player::SetupTowers() {
    std::map<schema::TowerClass, std::vector<const schema::EntityTemplate*>> towers;
    const std::vector<const schema::EntityTemplate*> all = GetAllTowers();
    for (std::size_t i = 0; i < all.size(); ++i) {
        const schema::TowerClass towerClass = all[i]->components().tower().tower_class();
        towers[towerClass].push_back(all[i]);
        if (towerClass == schema::AntiAir)
            log.Debug("ANTIAIR: ", i, ", ", GetEntityTemplateName(all[i]->entity_template_id()));
    }

    allTowers_.clear();
    for (auto& [towerClass, members] : towers) {
        std::ranges::sort(members, {}, [](const schema::EntityTemplate* tower) {
            // The etid breaks ties between towers of equal rarity, which keeps the order
            // independent of how the templates are listed.
            return std::pair(tower->components().tower().tower_rarity(), tower->entity_template_id());
        });
        for (const schema::EntityTemplate* tower : members)
            allTowers_[towerClass].push_back(tower->entity_template_id());
    }
    IndexTowerStates();
}

// Rebuilds the map from tower id to position in the record. Needed whenever states are removed or
// reordered other than by appending.
void Player::IndexTowerStates() {
    towerPositions_.clear();
    for (int i = 0; i < record_->tower_states_size(); ++i)
        towerPositions_[record_->tower_states(i).tower_id()] = i;
}

std::vector<const schema::EntityTemplate*> Player::GetAllTowers() const {
    return GetEntityTemplatesByTag(schema::Tower);
}

// A class without towers gives a shared empty list, so the returned reference is valid in either
// case.
const std::vector<std::int32_t>& Player::GetTowersInClass(schema::TowerClass towerClass) const {
    static const std::vector<std::int32_t> none;
    const auto towers = allTowers_.find(towerClass);
    return towers == allTowers_.end() ? none : towers->second;
}

// An index outside the class gives 0, which PlacePresetTower takes as no tower.
std::int32_t Player::GetTowerEtid(schema::TowerClass towerClass, std::int32_t index) const {
    const auto& towers = GetTowersInClass(towerClass);
    return index >= 0 && index < std::ssize(towers) ? towers[index] : 0;
}

std::int32_t Player::GetTowerIndexInClass(std::int32_t towerEtid) const {
    const schema::EntityTemplate* tower = GetEntityTemplateById(towerEtid);
    if (!tower) return 0;
    const auto& towers = GetTowersInClass(tower->components().tower().tower_class());
    const auto position = std::ranges::find(towers, towerEtid);
    return position == towers.end() ? -1 : static_cast<std::int32_t>(position - towers.begin());
}

std::int32_t Player::GetActiveTowerIndex(schema::TowerClass towerClass) const {
    return ValueOr(record_->active_towers(), towerClass, -1);
}

// Two results mean no tower: -1 when the class has no active entry, and 0 when the saved index
// lies outside the class list.
std::int32_t Player::GetActiveTowerEtid(schema::TowerClass towerClass) const {
    const std::int32_t index = GetActiveTowerIndex(towerClass);
    return index < 0 ? -1 : GetTowerEtid(towerClass, index);
}

// Saves the index and the etid it stands for now; both entries have to be written together to
// agree.
void Player::SetActiveTower(schema::TowerClass towerClass, std::int32_t index) {
    (*record_->mutable_active_towers())[towerClass] = index;
    (*record_->mutable_active_tower_etids())[towerClass] = GetTowerEtid(towerClass, index);
}

// The position from the map is used unchecked, so it must be current. The pointer leads into the
// record and ends with the tower's removal.
const schema::TowerState* Player::GetTowerStateById(std::string_view towerId) const {
    const auto position = towerPositions_.find(std::string(towerId));
    return position == towerPositions_.end() ? nullptr : &record_->tower_states(position->second);
}

schema::TowerState* Player::GetTowerStateById(std::string_view towerId) {
    const auto position = towerPositions_.find(std::string(towerId));
    return position == towerPositions_.end() ? nullptr : record_->mutable_tower_states(position->second);
}

// Covers towers on the merge board and placed ones alike; 0 means there are none.
std::int32_t Player::GetHighestTowerMergeLevel() const {
    std::int32_t highest = 0;
    for (const schema::TowerState& tower : record_->tower_states())
        highest = std::max(highest, tower.merge_level());
    return highest;
}

std::vector<std::int32_t> Player::GetFreeMergeBoardCells() const {
    std::vector<std::int32_t> free;
    // A cell must exist in the record and also fit the current stage. With 20 recorded cells and
    // one board of 4 by 4, only cells 0 to 15 are considered.
    for (int i = 0; i < std::min(record_->mb_cell_states_size(), GetMaxMergeBoardSlots()); ++i)
        if (record_->mb_cell_states(i).placed_tower_id().empty()) free.push_back(i);
    return free;
}

bool Player::IsMergeBoardFull() const { return GetFreeMergeBoardCells().empty(); }

// Adds up rows times columns over all boards of the stage; without a stage there are no slots, so
// the board counts as full.
std::int32_t Player::GetMaxMergeBoardSlots() const {
    std::int32_t cells = 0;
    if (const schema::StageComponent* stage = CurStage())
        for (const schema::MergeBoardPlacement& board : stage->merge_boards())
            cells += board.rows() * board.cols();
    return cells;
}

std::int32_t Player::GetMaxTowerPlacements() const {
    const schema::StageComponent* stage = CurStage();
    // Two entries in tower_positions make one placement, so 20 entries allow 10 towers.
    return stage ? stage->tower_positions_size() / 2 : 0;
}

// Makes a random tower in a free merge board cell. A merge level of 0 asks for the player's
// minimum level. Null means that no cell was free; the id sequence has moved on by then, which
// only leaves a gap.
schema::TowerState* Player::CreateTower(std::int32_t mergeLevel) {
    schema::TowerState tower;
    tower.set_tower_etid(GetRandomTowerEtid());
    tower.set_tower_id(GetUniqueTowerId());
    tower.set_merge_level(mergeLevel ? mergeLevel : record_->min_merge_level());
    tower.set_mb_cell_index(-1);
    tower.set_tower_placement_index(-1);
    // The cell is assigned on the local tower first, so the state added to the record already
    // carries its cell index, and nothing is added if placing fails.
    return PlaceTowerOnMergeBoard(tower, -1) ? &AddTowerState(std::move(tower)) : nullptr;
}

std::int32_t Player::GetRandomTowerEtid() {
    // A class may stay active while prestige has locked all its towers.
    std::vector<schema::TowerClass> classes;
    // Protobuf maps have no defined iteration order. Sorting the keys makes the same roll pick the
    // same class.
    for (const std::int32_t towerClass : SortedKeys(record_->active_towers())) {
        const auto candidate = static_cast<schema::TowerClass>(towerClass);
        if (std::ranges::any_of(GetTowersInClass(candidate),
                                [&](std::int32_t etid) { return IsUnlocked(etid); }))
            classes.push_back(candidate);
    }
    if (classes.empty()) {
        log.Error("There is no unlocked tower to choose from");
        return 0;
    }
    // The roll picks a class, and the tower is the active one of that class, so classes are
    // equally weighted however many towers they have.
    return GetActiveTowerEtid(classes[Random().RollExclusive(0, std::ssize(classes))]);
}

// The sequence is kept in the record and moves on with each call, so removed towers' numbers are
// not reused: player "p1" at 7 gets "p1_7", and the record then holds 8.
std::string Player::GetUniqueTowerId() {
    const std::int64_t sequence = record_->next_tower_id();
    record_->set_next_tower_id(sequence + 1);
    return Text(record_->id(), "_", sequence);
}

std::int32_t Player::GetRandomEmptyMergeBoardCell() {
    const std::vector<std::int32_t> free = GetFreeMergeBoardCells();
    return free.empty() ? -1 : free[Random().RollExclusive(0, std::ssize(free))];
}

// A cell index of -1 asks for a random free cell. Writes the tower's id into the cell and the cell
// index into the tower, but does not add the tower to the record. A caller that names a cell must
// choose a free one, because the id in it is replaced.
bool Player::PlaceTowerOnMergeBoard(schema::TowerState& tower, std::int32_t cellIndex) {
    if (cellIndex == -1) cellIndex = GetRandomEmptyMergeBoardCell();
    if (cellIndex == -1) {
        log.Error("PlaceTowerOnMergeBoard: There are no empty spaces on the merge board");
        return false;
    }
    if (cellIndex < 0 || cellIndex >= record_->mb_cell_states_size()) {
        log.Error("PlaceTowerOnMergeBoard: index ", cellIndex,
                  " is out of bounds, MbCellStates.Count == ", record_->mb_cell_states_size());
        return false;
    }
    record_->mutable_mb_cell_states(cellIndex)->set_placed_tower_id(tower.tower_id());
    tower.set_mb_cell_index(cellIndex);
    return true;
}

schema::TowerState& Player::AddTowerState(schema::TowerState tower) {
    // The size before the append is the new tower's position. This has to come before the move
    // below, which may leave the id empty.
    towerPositions_[tower.tower_id()] = record_->tower_states_size();
    return *record_->add_tower_states() = std::move(tower);
}

// Frees the cell or placement that refers to the tower, then deletes its state. Pointers to that
// tower are invalid afterwards.
void Player::RemoveTower(std::string_view towerId) {
    const schema::TowerState* tower = GetTowerStateById(towerId);
    if (!tower) {
        log.Error("RemoveTower: There is no tower with the id ", towerId);
        return;
    }
    if (tower->mb_cell_index() != -1)
        record_->mutable_mb_cell_states(tower->mb_cell_index())->clear_placed_tower_id();
    else if (tower->tower_placement_index() != -1)
        record_->mutable_tower_placement_states(tower->tower_placement_index())->clear_placed_tower_id();

    // The id is read from the tower, not from towerId, because towerId may view the text of the
    // cell or placement just cleared, as it does when called from ClearMBTowers.
    record_->mutable_tower_states()->DeleteSubrange(towerPositions_.at(tower->tower_id()), 1);
    // Deleting shifts the later states down by one: removing position 1 of 4 moves 2 and 3 to 1
    // and 2, so the index has to be rebuilt.
    IndexTowerStates();
}

void Player::ClearMBTowers() {
    // RemoveTower empties the cell's id but does not add or remove cells, so the loop over them
    // stays valid.
    for (const schema::MergeBoardCellState& cell : record_->mb_cell_states())
        if (!cell.placed_tower_id().empty()) RemoveTower(cell.placed_tower_id());
}

void Player::ClearPlacedTowers() {
    for (const schema::TowerPlacementState& placement : record_->tower_placement_states())
        if (!placement.placed_tower_id().empty()) RemoveTower(placement.placed_tower_id());
}

void Player::ClearTowers() {
    ClearMBTowers();
    ClearPlacedTowers();
}

// Returns the first utility with this type, or null; a second one of the same type would be
// ignored.
const schema::EntityTemplate* Player::GetUtilityByType(schema::TowerUtilityType type) const {
    for (const schema::EntityTemplate* utility : GetEntityTemplatesByTag(schema::TowerUtilities))
        if (utility->components().tower_utilities().type() == type) return utility;
    return nullptr;
}

// Replaces the placed towers with two rows of five at merge levels 1 to 5: the right tower on
// placements 0 to 4, the left one on 5 to 9. The rarity arguments are used as positions in the
// sorted class list.
void Player::SetTowerPresets(schema::TowerClass leftClass, std::int32_t leftRarity,
                             schema::TowerClass rightClass, std::int32_t rightRarity) {
    constexpr int TowersPerSide = 5;
    // Has to come first, since PlacePresetTower overwrites the id at a placement without removing
    // the tower that stood there.
    ClearPlacedTowers();
    for (int i = 0; i < TowersPerSide; ++i) {
        PlacePresetTower(GetTowerEtid(leftClass, leftRarity), TowersPerSide + i, i + 1);
        PlacePresetTower(GetTowerEtid(rightClass, rightRarity), i, i + 1);
    }
}

// Does nothing for a missing tower or a placement beyond what the stage offers, so a stage with 7
// placements gets only 0 to 6. The record is extended as far as the placement needs.
void Player::PlacePresetTower(std::int32_t towerEtid, std::int32_t placementIndex, std::int32_t mergeLevel) {
    if (towerEtid == 0 || placementIndex >= GetMaxTowerPlacements()) return;
    while (record_->tower_placement_states_size() <= placementIndex) record_->add_tower_placement_states();

    schema::TowerState tower;
    tower.set_tower_etid(towerEtid);
    tower.set_tower_id(GetUniqueTowerId());
    tower.set_merge_level(mergeLevel);
    tower.set_mb_cell_index(-1);
    tower.set_tower_placement_index(placementIndex);
    record_->mutable_tower_placement_states(placementIndex)->set_placed_tower_id(tower.tower_id());
    AddTowerState(std::move(tower));
}

}
