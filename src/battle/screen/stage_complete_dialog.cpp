#include "battle/screen/stage_complete_dialog.h"

#include "battle/screen/game_scene.h"
#include "battle/screen/prestige_dialogs.h"
#include "commands/battle/stage_commands.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/items/gameplay_pause.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.StageCompleteDialog");
static const QmlType<StageCompleteDialog> registered;

QCoro::Task<> StageCompleteDialog::Display() {
    // The bar has stayed on the beaten boss. Whoever declines the next stage plays this one's waves again.
    const auto followTheWaves = [] {
        if (auto* scene = qobject_cast<GameScene*>(ServiceLocator::UI->ActiveScene))
            scene->SetupProgressBar();
    };
    return ShowDialog<StageCompleteDialog>(
        {.AssetName = "UI/GameScene/StageCompleteDialog", .DialogLayer = 0, .OnClosed = followTheWaves});
}

bool StageCompleteDialog::IsOnlyWay() {
    const Player& player = *GameState::Player;
    const schema::Player& record = player.Record();
    const schema::StageComponent* stage = player.CurStage();
    // Waves won in the next stage tell of a return that an older save didn't note.
    const bool hasGoneOn = record.revisits_stage() || record.last_completed_wave_index() >= 0;
    return player.IsStageComplete(record.cur_stage_etid()) && !hasGoneOn && stage && stage->next_stage_etid();
}

void StageCompleteDialog::OnEscapePressed() {
    if (canStay_) Close();
}

void StageCompleteDialog::Show() {
    canStay_ = !IsOnlyWay();
    if (GameState::Player->IsFullAutomationEnabled()) OnNextStageClicked();
}

void StageCompleteDialog::OnNextStageClicked() {
    if (!isLoading_) LoadNextStage();  // a double tap must not skip a stage
}

// Goes to its end even if the dialog is closed meanwhile.
static QCoro::Task<> EnterStage(std::int32_t stageEtid) {
    co_await PlayerCommand::Enqueue(SetStageCommand::Create(stageEtid));
    co_await ServiceLocator::GameLoopManager->SetupForSinglePlayer();

    // In the moment after the last wave the player may have opened a panel, or left for the village. The new
    // battle knows nothing of their pauses, and would run unseen.
    if (auto* scene = qobject_cast<GameScene*>(ServiceLocator::UI->ActiveScene)) {
        scene->HideOpenPanel();
        scene->SetupProgressBar();
    } else {
        const GameplayPause whileFading;
        co_await ServiceLocator::UI->LoadScene("GameScene");
    }
}

ScreenTask StageCompleteDialog::LoadNextStage() {
    const schema::StageComponent* stage = GameState::Player->CurStage();
    if (!stage || stage->next_stage_etid() == 0) {
        log.Error("There is no next stage, you completed the last stage!");
        co_return;
    }
    isLoading_ = true;
    emit changed();
    co_await EnterStage(stage->next_stage_etid());
    Close();
    if (Feature::IsUnlocked(KnownETs::PrestigePromptFeature))
        TaskExtensions::WrapErrors(PrestigeDialog::Display());
}

}

#include "moc_stage_complete_dialog.cpp"
