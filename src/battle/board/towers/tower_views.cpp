/*
 * Matches the views to the simulation's towers, once per step. UpdateTower creates, changes or
 * removes a view and then places it; HighlightTowers runs after all of them, because it compares
 * the towers with each other. activeTowers_ holds the towers in play, while a view that is leaving
 * lives on only as a child of the world. Init must come before anything else, as new views and
 * Clear need the world.
 */
#include "battle/board/towers/tower_views.h"

#include <algorithm>

#include "player/player.h"
#include "player/progression.h"
#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/tower.pb.h"
#include "schema/player/board_state.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

static TowerView* CreateView() {
    return ServiceLocator::AssetManager->CreateAsset<TowerView>("UI/GameLoop/Tower");
}

void TowerViews::Init(QQuickItem& world) {
    world_ = &world;
    delete CreateView();  // compiles the layout, which would hold up the first tower
}

static QUrl FindArt(const std::string& path) {
    return path.empty() ? QUrl() : ServiceLocator::AssetManager->FindSprite(path);
}

static TowerLooks GetLooks(const TowerInfo& info, const schema::GeneralConfigComponent& config) {
    const schema::TowerComponent& component = *info.Component();
    const int mergeLevel = info.State()->merge_level();
    // At least 1, as it divides below even when the tower has no cannon art.
    const int cannons = std::max(1, component.tower_prefabs_size());
    // The rank rises once per round of cannons and stops at the last sprite: with 3 cannons, level
    // 5 gives 4 / 3 = 1. Without sprites it is -1, which leaves the rank's art empty.
    const int rank = std::min((mergeLevel - 1) / cannons, config.merge_level_sprites_size() - 1);
    const int cannon = (mergeLevel - 1) / 2 % cannons;
    return {
        .baseArt = FindArt(component.tower_base()),
        .cannonArt = component.tower_prefabs().empty() ? QUrl() : FindArt(component.tower_prefabs(cannon)),
        .figureArt = FindArt(component.mb_prefab()),
        .rankArt = rank < 0 ? QUrl() : FindArt(config.merge_level_sprites(rank)),
        .mergeLevel = mergeLevel,
        .range = Progression::CalcTowerRange(component, mergeLevel, info.UpgradeLevel())};
}

void TowerViews::UpdateTowers(const GameLoopState& state) {
    for (const auto& info : state.activeTowerInfos) UpdateTower(state, *info);
    HighlightTowers(state);
}

void TowerViews::UpdateTower(const GameLoopState& state, const TowerInfo& info) {
    if (info.HasFlag(TowerInfo::Remove)) return RemoveTower(info);
    if (!info.State() || !info.Component()) return;  // leaves in the next step

    TowerElements& tower = activeTowers_[info.towerId];
    // A view that was deleted elsewhere reads as null here and is made again, as is one whose
    // tower became another kind under the same id.
    const bool isNew = !tower.view || tower.towerEtid != info.TowerEtid();
    if (isNew) {
        if (tower.view) tower.view->deleteLater();
        TowerView* view = CreateView();
        tower = {info.TowerEtid(), view};
        // The entry stays without a view, so the next step tries again.
        if (!view) return;
        // The first parent owns the view and lets Clear find it; the second one makes it appear in
        // the scene.
        view->setParent(world_);
        view->setParentItem(world_);
        view->SetLooks(GetLooks(info, *state.generalConfig));
        if (info.State()->mb_cell_index() != -1) emit view->appeared();
    } else if (info.HasFlag(TowerInfo::Merged)) {
        // The new looks wait in the view until its layout calls ShowMerged, so they must not be
        // set here.
        tower.view->PlayMerged(GetLooks(info, *state.generalConfig), MergeTime());
    } else if (tower.updateMergeLevel) {
        tower.view->SetLooks(GetLooks(info, *state.generalConfig));
        emit tower.view->levelChanged();
    }
    // Cleared in every case, since a new or merged tower has already been given the looks of its
    // current level.
    tower.updateMergeLevel = false;

    UpdateTowerPosition(state, info, *tower.view, isNew);
    if (info.HasFlag(TowerInfo::Fire)) emit tower.view->fired();
}

void TowerViews::RemoveTower(const TowerInfo& info) {
    const auto tower = activeTowers_.find(info.towerId);
    if (tower == activeTowers_.end()) return;
    if (TowerView* view = tower->second.view) {
        // Puts down, deselects and hides the range of a tower that may still be seen leaving; only
        // the board it is on is kept.
        view->SetPose({.isOnMergeBoard = view->Pose().isOnMergeBoard});
        const TowerView* staying = info.HasFlag(TowerInfo::Merging) ? Find(info.mergedTowerId) : nullptr;
        // With the default of 0.5 seconds it has 250 of the 500 milliseconds to reach the staying
        // tower. If that one isn't shown, there is nowhere to go and the view is deleted at once.
        if (staying) emit view->merging(staying->position(), MergeTime() / 2);
        else view->deleteLater();
    }
    activeTowers_.erase(tower);
}

void TowerViews::UpdateTowerPosition(const GameLoopState& state, const TowerInfo& info, TowerView& view,
                                     bool isNew) {
    const bool isDragged = info.HasFlag(TowerInfo::Dragging);
    // Starts from the present pose to keep isSelected, which belongs to HighlightTowers.
    TowerPose pose = view.Pose();
    pose.isOnMergeBoard = isDragged ? info.draggingOverMB : info.State()->mb_cell_index() != -1;
    pose.isLifted = isDragged;
    pose.isRangeShown = state.towerTestMode;
    pose.rotatesMergeLevel = RotatesMergeLevel;
    view.SetPose(pose);
    // The other player of a duel keeps a merge board of its own.
    view.setVisible(!pose.isOnMergeBoard || info.playerId == state.ActivePlayerId());

    // After a move a tower glides: half of the way with each step.
    const Vector2 place = info.Position();
    const bool glides = !isNew && !isDragged && Distance(view.Place(), place) > 1;
    // From 100 units away it goes to 50, 25, 12.5 and so on; once no more than 1 unit is left it
    // lands exactly. New and dragged towers jump, so that a drag doesn't lag behind the finger.
    view.SetPlace(glides ? view.Place() + (place - view.Place()) * 0.5f : place);
    if (info.target && !pose.isOnMergeBoard) view.LookAtTarget(info.target->position);
}

void TowerViews::HighlightTowers(const GameLoopState& state) {
    const TowerInfo* dragged = state.curDraggingTower.get();
    // Without a drag there is nothing to do, except in the first step after one, which must clear
    // the old selection.
    if (!std::exchange(isDragging_, dragged) && !dragged) return;

    const auto isEqual = [&](const auto& info) {
        return dragged && dragged->State() && info->State() && info->HasFlag(TowerInfo::Active) &&
               info->TowerEtid() == dragged->TowerEtid() &&
               info->State()->merge_level() == dragged->State()->merge_level();
    };
    // An active dragged tower matches itself, so a partner exists only from two matches on.
    const bool canMerge = std::ranges::count_if(state.activeTowerInfos, isEqual) > 1;
    for (const auto& info : state.activeTowerInfos)
        if (TowerView* view = Find(info->towerId)) {
            TowerPose pose = view->Pose();
            pose.isSelected = canMerge && isEqual(info);
            view->SetPose(pose);
        }
}

// Only leaves a mark for the next UpdateTower; an id that isn't shown is ignored.
void TowerViews::UpdateMergeLevel(const std::string& towerId) {
    if (const auto tower = activeTowers_.find(towerId); tower != activeTowers_.end())
        tower->second.updateMergeLevel = true;
}

TowerView* TowerViews::Find(std::string_view towerId) const {
    // The map's transparent comparison finds a string_view without building a string.
    const auto tower = activeTowers_.find(towerId);
    return tower == activeTowers_.end() ? nullptr : tower->second.view.data();
}

void TowerViews::Clear() {
    activeTowers_.clear();
    isDragging_ = false;
    // With those that are about to leave.
    for (TowerView* view : world_->findChildren<TowerView*>(Qt::FindDirectChildrenOnly)) view->deleteLater();
}

}
