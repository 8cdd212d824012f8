/*
 * Lists the stages for two views, the map panel in the battle and the scene in which a stage is
 * chosen. ListStages builds the nodes for both from the player's stage chain and record, including
 * which of them are locked. Choosing a stage in WorldScene, or pressing back, goes through
 * OnStageSelected to LoadGameScene, which sets the stage if it differs, sets up a battle and loads
 * the battle scene.
 */
#include "battle/screen/stage_map.h"

#include "commands/battle/stage_commands.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "player/stage_chain.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/scene_loading.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.WorldScene");
static const QmlType<MapPanel> panelRegistered;
static const QmlType<WorldScene> sceneRegistered;

// A part of the ground with its path; for a stage that has none, the ground.
static QUrl FindView(const std::string& ground) {
    const std::string view = ground + "_View";
    return ServiceLocator::AssetManager->FindSprite(FindResource(view, ".svg") ? view : ground);
}

// In the order in which they are played.
static std::vector<MapNode> ListStages() {
    const Player& player = *GameState::Player;
    std::vector<MapNode> nodes;
    for (const StageChain::Stage& stage : player.Stages()) {
        const std::string name = player.GetEntityTemplateName(stage.etid);
        // A stage without a localized name shows its template name instead.
        nodes.push_back({.etid = stage.etid,
                         .name = Loc::HasKey(schema::General, name) ? QLoc::alize(name) : ToQt(name),
                         .background = FindView(ComponentsOf(player, stage.etid).stage().stage_bkg_prefab()),
                         .unlockWave = stage.start + 1,
                         .isComplete = player.IsStageComplete(stage.etid),
                         .isCurrent = stage.etid == player.Record().cur_stage_etid()});
    }

    // A stage that was not reached is shut: its wave number alone would earn a prestige's scrolls. Who went
    // back to an earlier stage finds the way forward still open.
    bool isWayOpen = false;
    for (MapNode& node : nodes) {
        // The exchange hands each stage the completeness of the one before it and stores its own
        // for the next. Say stage one is complete, stages two and three are not, and they unlock
        // at waves 11 and 21. At wave 5, stage two is open because it follows a complete one, and
        // stage three is locked.
        node.followsComplete = std::exchange(isWayOpen, node.isComplete);
        node.isLocked = player.CurWaveNumber() < node.unlockWave && !node.followsComplete;
    }
    return nodes;
}

// With the stage before it in sight.
static void SnapToPlayer(ListModel<MapNode>& stages) {
    const auto current = std::ranges::find_if(stages.Rows(), &MapNode::isCurrent);
    // One cell back from the current stage: index 3 snaps to 2, and index 0 stays at 0. If no
    // stage is current, the list isn't moved.
    if (current != stages.Rows().end())
        stages.SnapToCell(std::max(0, static_cast<int>(current - stages.Rows().begin()) - 1));
}

void MapPanel::OnShowing() {
    mapNodes_.Populate(ListStages());
    mapWaveText_ = ToQt(GameState::Player->CurWaveString());
}

void MapPanel::GoToPlayer() { SnapToPlayer(mapNodes_); }

void MapPanel::LoadWorldView() { GoToScene("WorldScene"); }

QCoro::Task<> WorldScene::Setup(std::shared_ptr<BaseSceneArguments>) {
    const std::vector<MapNode> stages = ListStages();
    const auto current = std::ranges::find_if(stages, &MapNode::isCurrent);
    const int wavesToRepeat = GameState::Player->Record().cur_wave_index();
    // With an unlock wave of 11 and a wave index of 4, the note names waves 11 to 14 as those to
    // repeat. At index 0 there is nothing to repeat and the note stays empty.
    if (current != stages.end() && wavesToRepeat > 0)
        note_ =
            QLoc::alize("world_note", {{"wave", std::to_string(GameState::Player->CurWaveNumber())},
                                       {"stage", current->name.toStdString()},
                                       {"first", std::to_string(current->unlockWave)},
                                       {"last", std::to_string(current->unlockWave + wavesToRepeat - 1)}});
    stages_.Populate(stages);
    SnapToPlayer(stages_);
    emit changed();
    co_return;
}

QCoro::Task<> WorldScene::OnDisplayed() {
    // From here the battle is suspended, so each way back has to set one up again. LoadGameScene
    // does so even when the stage stays the same.
    ServiceLocator::GameLoopManager->SuspendGamePlay();
    co_return;
}

// It outlives the scene that asked for it.
static QCoro::Task<> LoadGameScene(std::int32_t stageEtid) {
    // The back key passes the current stage, and then no command is sent.
    if (stageEtid != GameState::Player->Record().cur_stage_etid()) {
        log.Debug("SETTING STAGE TO ", stageEtid);
        co_await PlayerCommand::Enqueue(SetStageCommand::Create(stageEtid));
    }
    co_await ServiceLocator::GameLoopManager->SetupForSinglePlayer();
    // It has to follow the setup to hold the new battle, and it is released once the scene has
    // loaded.
    const GameplayPause whileFading;
    co_await ServiceLocator::UI->LoadScene("GameScene");
}

void WorldScene::OnEscapePressed() { OnStageSelected(GameState::Player->Record().cur_stage_etid()); }

void WorldScene::OnStageSelected(int stageEtid) {
    // While a scene is loading, a choice or the back key is dropped.
    if (!ServiceLocator::UI->IsLoadingScene()) TaskExtensions::WrapErrors(LoadGameScene(stageEtid));
}

}

#include "moc_stage_map.cpp"
