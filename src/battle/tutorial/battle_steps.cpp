/*
 * Gives the script manager the factories for the tutorial's battle steps, under the field case of
 * each step. Actions send switches to the game loop, hold pauses, or have the overlay point at the
 * buy button or drag across the board. Criteria read the player's towers and report OnAchieved
 * when a model event of their kind finds the wanted state. Both the drag gestures and the criteria
 * find their towers through TowersOf. Each pause action shares one list of pauses; the other steps
 * here share no state of their own.
 */
#include "battle/tutorial/battle_steps.h"

#include <algorithm>
#include <list>
#include <set>

#include "battle/board/game_board.h"
#include "battle/board/towers/tower_placement.h"
#include "player/model_events.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/tutorial.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/tutorial/tutorial_overlay.h"
#include "ui/tutorial/ux_script_manager.h"

namespace Zedoza::Game {

namespace {

using Step = schema::UXScriptAction;
using Tower = const schema::TowerState*;

// In the player's order.
std::vector<Tower> TowersOf(std::int32_t towerEtid, std::int32_t minMergeLevel = 0) {
    // The pointers lead into the player's record: use them at once and don't keep them across a
    // change of the tower states.
    std::vector<Tower> towers;
    for (const schema::TowerState& tower : GameState::Player->Record().tower_states())
        if (tower.tower_etid() == towerEtid && tower.merge_level() >= minMergeLevel) towers.push_back(&tower);
    return towers;
}

// --- Switches

template <class Event, auto Field>
struct BattleSwitch : IUXScriptAction {
    void Begin(const Step& step) override {
        // Field is the accessor of the step's own message. The value sent is its is_disabled, so
        // the same action serves to switch off and, in a later step, on again.
        ServiceLocator::GameLoopManager->SendEvent(Event{(step.*Field)().is_disabled()});
    }
};

// A script takes back only the pauses of scripts: those of dialogs are not its own.
struct UXScriptActionPauseGame : IUXScriptAction {
    // Set by the factory in AddBattleSteps before Begin runs; Begin has no list of its own to fall
    // back on.
    std::shared_ptr<std::list<GameplayPause>> pauses;

    void Begin(const Step& step) override {
        // Pauses add up: after two of them, one resume destroys the latest and leaves the other. A
        // resume without a pause does nothing, since pop_back needs a list that isn't empty.
        if (step.pause_game().pause()) pauses->emplace_back();
        else if (!pauses->empty()) pauses->pop_back();
    }
};

// --- The hand

struct UXScriptActionBuyTower : OverlayAction {
    void Render(TutorialOverlay& overlay, const Step& step) override {
        overlay.TapOnElement(TutorialOverlay::BuyButtonKey, true);
        overlay.ShowLayout("MiddleCenter", step.buy_tower().tutorial_text());
    }
};

QQuickItem* ViewOf(Tower tower) { return GameBoard::Instance()->GetTowerPosition(tower->tower_id()); }

// No other place glows than the one to which the hand leads.
struct DragAction : OverlayAction {
    ~DragAction() override {
        // The board may be gone before the action is, hence the test.
        if (GameBoard* board = GameBoard::Instance()) board->OnlyInvitingPlacement.reset();
    }
};

struct UXScriptActionPlaceTower : DragAction {
    void Render(TutorialOverlay& overlay, const Step& step) override {
        GameBoard::Instance()->OnlyInvitingPlacement = step.place_tower().placement_index();
        overlay.ShowLayout("MiddleCenter", step.place_tower().tutorial_text());
        // The overlay gets a function with its own copy of the step's message, not fixed ends, so
        // the ends can be found anew from the towers of the moment.
        overlay.ShowDragGesture(GameBoard::Instance(), std::bind_front(FindEnds, step.place_tower()));
    }

    static TutorialOverlay::DragEnds FindEnds(const schema::UXScriptActionPlaceTower& wanted) {
        const auto towers = TowersOf(wanted.tower_etid(), wanted.merge_level());
        // Without a matching tower there is nothing to drag, and the ends stay empty.
        if (towers.empty()) return {};
        return {ViewOf(towers.front()), GameBoard::Instance()->GetTowerPlacement(wanted.placement_index())};
    }
};

struct UXScriptActionMergeTowers : DragAction {
    void Render(TutorialOverlay& overlay, const Step& step) override {
        // The target is another tower, so no placement may invite the drag.
        GameBoard::Instance()->OnlyInvitingPlacement = GameBoard::NoPlacement;
        overlay.ShowLayout("MiddleCenter", step.merge_towers().tutorial_text());
        overlay.ShowDragGesture(GameBoard::Instance(),
                                std::bind_front(FindEnds, step.merge_towers().tower_etid()));
    }

    // The highest pair; a tower beside the path stays there.
    static TutorialOverlay::DragEnds FindEnds(std::int32_t towerEtid) {
        auto towers = TowersOf(towerEtid);
        // Sorted downwards by level, equal levels become neighbours and the first equal pair is
        // the highest: levels 1, 2, 1, 0 become 2, 1, 1, 0 and give the two of level 1. Within a
        // level the higher placement index comes first, so of the indexes 1 and 3 the tower at 1
        // is dragged onto the one at 3.
        std::ranges::sort(towers, std::greater(), [](Tower tower) {
            return std::pair(tower->merge_level(), tower->tower_placement_index());
        });
        const auto pair = std::ranges::adjacent_find(towers, {}, &schema::TowerState::merge_level);
        if (pair == towers.end()) return {};
        return {ViewOf(pair[1]), ViewOf(pair[0])};
    }
};

// --- Criteria

// Looks at once, and again after each event of its kind.
template <class ModelEvent>
class TowerCriteria : public IAdvancementCriteria {
    Subscription Watch(const Step& step) override {
        // The step is held by reference, so it must outlive the subscription, as must this
        // criterion.
        return ModelEvent::Subscribe(*GameState::Player, [this, &step](const auto&) {
            if (IsAchieved(step)) OnAchieved();
        });
    }
};

class UXScriptTowerCanMergeCriteria : public TowerCriteria<BuyTowerModelEvent> {
    bool IsAchieved(const Step& step) const override {
        std::set<std::int32_t> levels;  // of what is left when all pairs are merged
        for (const Tower tower : TowersOf(step.tower_can_merge().tower_etid())) {
            // Works like carrying in binary addition: two towers of one level become one of the
            // next. Levels 0, 0, 1 leave first {0}, then {1}, then {2}, so a wanted level of 2 can
            // be reached. The set never holds a level twice.
            std::int32_t level = tower->merge_level();
            while (levels.erase(level)) ++level;
            levels.insert(level);
        }
        // The set is ordered, so its last entry is the highest. Having no tower fails even when
        // the wanted level is 0.
        return !levels.empty() && *levels.rbegin() >= step.tower_can_merge().merge_level();
    }
};

class UXScriptMergeTowersCriteria : public TowerCriteria<MergeTowersModelEvent> {
    bool IsAchieved(const Step& step) const override {
        const auto& wanted = step.merge_towers_criteria();
        return !TowersOf(wanted.tower_etid(), wanted.merge_level()).empty();
    }
};

class UXScriptPlaceTowerCriteria : public TowerCriteria<MoveTowerModelEvent> {
    bool IsAchieved(const Step& step) const override {
        const auto& wanted = step.place_tower_criteria();
        // The level is a minimum, but the placement index must match exactly.
        return std::ranges::count(TowersOf(wanted.tower_etid(), wanted.merge_level()),
                                  wanted.placement_index(), &schema::TowerState::tower_placement_index) > 0;
    }
};

}

void AddBattleSteps(UXScriptManager& manager) {
    using namespace GameEvents;
    auto& actions = manager.Actions;
    actions[Step::kDisableEnemyMovement] =
        MakeStep<BattleSwitch<SetEnemiesDisabled, &Step::disable_enemy_movement>>;
    actions[Step::kDisableTowerFiring] =
        MakeStep<BattleSwitch<SetFiringDisabled, &Step::disable_tower_firing>>;
    actions[Step::kSetWaveSpawnDisabled] =
        MakeStep<BattleSwitch<SetSpawnDisabled, &Step::set_wave_spawn_disabled>>;
    // The list lives in the factory and is handed to each action, so a pause outlasts the action
    // that began it and a later step can take it back.
    actions[Step::kPauseGame] = [pauses = std::make_shared<std::list<GameplayPause>>()] {
        const auto action = MakeStep<UXScriptActionPauseGame>();
        action->pauses = pauses;
        return action;
    };
    actions[Step::kBuyTower] = MakeStep<UXScriptActionBuyTower>;
    actions[Step::kPlaceTower] = MakeStep<UXScriptActionPlaceTower>;
    actions[Step::kMergeTowers] = MakeStep<UXScriptActionMergeTowers>;

    manager.Criteria[Step::kTowerCanMerge] = MakeStep<UXScriptTowerCanMergeCriteria>;
    manager.Criteria[Step::kMergeTowersCriteria] = MakeStep<UXScriptMergeTowersCriteria>;
    manager.Criteria[Step::kPlaceTowerCriteria] = MakeStep<UXScriptPlaceTowerCriteria>;
}

}
