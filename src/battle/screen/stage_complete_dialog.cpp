#include "battle/screen/stage_complete_dialog.h"

#include <QPointer>

#include "battle/screen/game_scene.h"
#include "battle/simulation/game_loop_manager.h"
#include "commands/battle/stage_commands.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/stage.pb.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.StageCompleteDialog");
static const QmlType<StageCompleteDialog> registered;

QCoro::Task<> StageCompleteDialog::Display() {
    return ShowDialog<StageCompleteDialog>(
        {.AssetName = "UI/GameScene/StageCompleteDialog", .DialogLayer = 0});
}

void StageCompleteDialog::Show() {
    if (GameState::Player->IsFullAutomationEnabled()) OnNextStageClicked();
}

void StageCompleteDialog::OnNextStageClicked() {
    if (!isLoading_) TaskExtensions::WrapErrors(LoadNextStage());  // a double tap must not skip a stage
}

QCoro::Task<> StageCompleteDialog::LoadNextStage() {
    const schema::StageComponent* stage = GameState::Player->CurStage();
    if (!stage || stage->next_stage_etid() == 0) {
        log.Error("There is no next stage, you completed the last stage!");
        co_return;
    }
    isLoading_ = true;
    emit changed();

    const QPointer self(this);
    co_await PlayerCommand::Enqueue(SetStageCommand::Create(stage->next_stage_etid()));
    co_await ServiceLocator::GameLoopManager->SetupForSinglePlayer();
    if (auto* scene = qobject_cast<GameScene*>(ServiceLocator::UI->ActiveScene)) scene->SetupProgressBar();
    if (self) Close();
}

}

#include "moc_stage_complete_dialog.cpp"
