#include "battle/screen/game_scene.h"

#include <algorithm>
#include <array>

#include "battle/board/game_board.h"
#include "battle/hud/power_up_slots.h"
#include "battle/hud/upgradable_items.h"
#include "battle/screen/stage_complete_dialog.h"
#include "battle/screen/tower_menu.h"
#include "battle/screen/wave_bar.h"
#include "battle/screen/wave_complete_grants_dialog.h"
#include "battle/simulation/game_loop_manager.h"
#include "battle/simulation/game_loop_state.h"
#include "commands/battle/wave_commands.h"
#include "player/model_events.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "settings/settings_dialog.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/offer_promo.h"
#include "ui/gameplay_pause.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.GameScene");
static const QmlType<GameScene> registered;

static bool IsStageComplete() {
    const Player& player = *GameState::Player;
    return player.IsStageComplete(player.Record().cur_stage_etid());
}

static void SetBoardOutOfSight(bool isOutOfSight) {
    if (GameBoard* board = GameBoard::Instance()) board->SetOutOfSight(isOutOfSight);
}

QCoro::Task<> GameScene::Setup(std::shared_ptr<BaseSceneArguments>) {
    SetBoardOutOfSight(false);
    Player& player = *GameState::Player;
    modelEvents_.push_back(
        WaveUpdateModelEvent::Subscribe(player, [this](const auto& event) { OnWaveUpdate(event); }));
    modelEvents_.push_back(
        ChestOpenedModelEvent::Subscribe(player, [this](const auto&) { OnChestOpened(); }));
    if (GameBoard* board = GameBoard::Instance())
        board->HasPowerupButtonAt = [row = QPointer(powerUpSlots_)](Vector2 position) {
            return row && row->IsOverPowerupButtons(position);
        };
    connect(towerMenu_, &BattlePanel::isOpenChanged, this,
            [this] { powerUpSlots_->UpdatePowerUpSlots(false); });
    powerUpSlots_->UpdatePowerUpSlots(false);
    connect(shopMenu_, &BattlePanel::isOpenChanged, this, [this] {
        if (!shopMenu_->IsOpen() && !towerMenu_->IsOpen()) ShopDialog::OnShopClosed.Raise();
    });
    TaskExtensions::WrapErrors(Offers::ActivateLTOIfRequired());
    SetupProgressBar();
    FollowBattle();
    OfferNextStage();
    co_return;
}

QCoro::Task<> GameScene::CleanUp() {
    modelEvents_.clear();
    if (!ServiceLocator::UI->IsSceneActive("GameScene")) SetBoardOutOfSight(true);
    co_return;
}

ScreenTask GameScene::FollowBattle() {
    while (true) {
        waveBar_->UpdateBarProgress();
        const auto state = ServiceLocator::GameLoopManager->State();
        const bool isWaiting = state && state->waveState == WaveState::PendingPlayerInput;
        if (std::exchange(isWaveContinueShown_, isWaiting) != isWaiting) emit waveContinueChanged();
        co_await NextFrame();
        co_await EndOfFrame();  // behind the battle's step
    }
}

// --- Panels ------------------------------------------------------------------------------------------------

BattlePanel* GameScene::GetOpenPanel() const {
    for (BattlePanel* panel : std::array<BattlePanel*, 3>{towerMenu_, shopMenu_, map_})
        if (panel && panel->IsOpen()) return panel;
    return nullptr;
}

void GameScene::OnEscapePressed() {
    if (BattlePanel* panel = GetOpenPanel()) panel->OnEscapePressed();
    else BaseScene::OnEscapePressed();
}

void GameScene::HideTowerMenu() { towerMenu_->Hide(); }

// A chest from the shop leads on to what its cards have made possible.
void GameScene::OnChestOpened() {
    if (!shopMenu_ || !shopMenu_->IsOpen()) return;
    const std::optional<int> upgradable = FindFirstUpgradable();
    if (!upgradable) return;
    towerMenu_->ShowAt(*upgradable);
    shopMenu_->Hide();
}

// --- After a wave ------------------------------------------------------------------------------------------

static void PlaySound(std::string_view name) {
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip(name);
}

// Behind a stage's last wave the bar stays as it is.
void GameScene::SetupProgressBar() {
    const Player& player = *GameState::Player;
    const schema::StageComponent* stage = player.CurStage();
    if (stage && player.Record().cur_wave_index() < stage->waves_size()) waveBar_->SetupProgressBar();
}

void GameScene::OnWaveUpdate(const schema::WaveUpdateModelEvent& event) {
    SetupProgressBar();
    powerUpSlots_->UpdatePowerUpSlots(true);
    isRetry_ = !event.completed();
    emit waveContinueChanged();
    if (isReplayingBoss_) return;  // it comes as a win, but nobody won

    if (event.completed()) {
        emit waveWon(GameState::Player->GetWaveNumberFromWaveIndexAndExtraWaveIndex(
            event.last_wave_index(), event.last_extra_wave_index()));
        PresentWin(event.complete_grants());
    } else {
        ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
        emit waveLost();
        PlaySound("WaveLost");
        OfferNextStage();
    }
}

ScreenTask GameScene::PresentWin(GrantList grants) {
    {
        const GameplayPause moment;
        co_await Delay(500ms);
    }
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});

    const auto isChest = [](const schema::Grant& grant) { return grant.grant_type() == schema::ChestGrant; };
    if (!std::ranges::all_of(grants, isChest))
        TaskExtensions::WrapErrors(WaveCompleteGrantsDialog::Display(grants));
    if (std::ranges::none_of(grants, isChest)) PlaySound("WaveWon");
    OfferNextStage();
}

void GameScene::OfferNextStage() {
    if (IsStageComplete()) TaskExtensions::WrapErrors(StageCompleteDialog::Display());
}

// --- Buttons -----------------------------------------------------------------------------------------------

void GameScene::OnWaveContinueButtonClicked() {
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::PlayerInputReceived{});
}

void GameScene::OnReplayBoss() {
    if (GameState::Player->LostBossWave()) ReplayBoss();
}

ScreenTask GameScene::ReplayBoss() {
    isReplayingBoss_ = true;
    co_await PlayerCommand::Enqueue(ReplayBossWaveCommand::Create(false, false));
    isReplayingBoss_ = false;
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::ResetWave{});
}

void GameScene::OnSettingsClicked() {
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
    log.Info("Settings clicked!");
    TaskExtensions::WrapErrors(SettingsDialog::Display());
}

}

#include "moc_game_scene.cpp"
