/*
 * Ties the battle's scene together: it listens to the player's events, follows the game loop frame
 * by frame and decides what comes up after a wave. Setup starts this and CleanUp drops the event
 * subscriptions. OnWaveUpdate notes whether the next stage is due and hands on to PresentWin or
 * PresentLoss, coroutines that wait until the player's hands are free. EndAfterWave then gives the
 * next stage, a lesson or an interstitial its turn. Flags such as isDragging_ and hadLesson_ carry
 * the state between these steps.
 */
#include "battle/screen/game_scene.h"

#include <algorithm>
#include <array>

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "battle/board/game_board.h"
#include "battle/dialogs/ad_bag_dialog.h"
#include "battle/dialogs/booster_dialogs.h"
#include "battle/dialogs/boss_booster_dialog.h"
#include "battle/hud/power_up_slots.h"
#include "battle/hud/upgradable_items.h"
#include "battle/screen/stage_complete_dialog.h"
#include "battle/screen/tower_menu.h"
#include "battle/screen/wave_bar.h"
#include "battle/screen/wave_complete_grants_dialog.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "prompts/interstitial_planner.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/stage.pb.h"
#include "schema/content/tutorial.pb.h"
#include "schema/player/player.pb.h"
#include "settings/settings_dialog.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/offer_promo.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/items/gameplay_pause.h"
#include "ui/loading_screen.h"
#include "ui/rewards/chest_opened_dialog.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.GameScene");
static const QmlType<GameScene> registered;

// For the village, perhaps: what belongs to the battle must not follow there.
static bool IsPlayerWaiting() { return ServiceLocator::UI->IsLoadingScene() || LoadingScreen::Shown(); }

static void SetBoardOutOfSight(bool isOutOfSight) {
    if (GameBoard* board = GameBoard::Instance()) board->SetOutOfSight(isOutOfSight);
}

QCoro::Task<> GameScene::Setup(std::shared_ptr<BaseSceneArguments>) {
    SetBoardOutOfSight(false);
    if (const auto sound = ServiceLocator::Sound) sound->SwitchBGM(SoundManager::BGM_Game);
    Player& player = *GameState::Player;
    // The handlers hold this, so their subscriptions are kept in modelEvents_ for CleanUp to
    // clear.
    modelEvents_.push_back(
        WaveUpdateModelEvent::Subscribe(player, [this](const auto& event) { OnWaveUpdate(event); }));
    modelEvents_.push_back(
        ChestOpenedModelEvent::Subscribe(player, [this](const auto& event) { OnChestOpened(event); }));
    modelEvents_.push_back(
        EnemyKilledModelEvent::Subscribe(player, [this](const auto&) { OnEnemyKilled(); }));
    // Once a lesson has begun, CanStartUXScript refuses another until a wave ends or the next one
    // has its first kill.
    if (const auto lessons = ServiceLocator::UXScripts)
        lessonBegins_ = lessons->OnBeforeUXScriptBegin.Subscribe([this](const auto&) { hadLesson_ = true; });
    modelEvents_.push_back(ServiceLocator::GameLoopManager->RegisterForGameEvent<GameEvents::AdBagSelected>(
        [](const auto& bag) { TaskExtensions::WrapErrors(AdBagDialog::Display(bag.type, bag.adBagId)); }));
    // The board may outlive the row, so the callback holds a QPointer, which turns null when the
    // row is destroyed. After that no position counts as a button.
    if (GameBoard* board = GameBoard::Instance())
        board->HasPowerupButtonAt = [row = QPointer(powerUpSlots_)](Vector2 position) {
            return row && row->IsOverPowerupButtons(position);
        };
    connect(towerMenu_, &BattlePanel::isOpenChanged, this,
            [this] { powerUpSlots_->UpdatePowerUpSlots(false); });
    powerUpSlots_->UpdatePowerUpSlots(false);
    // The shop counts as left only if the tower menu isn't open either, so moving from one panel
    // to the other raises nothing.
    connect(shopMenu_, &BattlePanel::isOpenChanged, this, [this] {
        if (!shopMenu_->IsOpen() && !towerMenu_->IsOpen()) ShopDialog::OnShopClosed.Raise();
    });
    TaskExtensions::WrapErrors(Offers::ActivateLTOIfRequired());
    SetupProgressBar();
    FollowBattle();
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
    if (StageCompleteDialog::IsOnlyWay()) TaskExtensions::WrapErrors(StageCompleteDialog::Display());
    co_return;
}

QCoro::Task<> GameScene::CleanUp() {
    modelEvents_.clear();
    // The board isn't part of what ends here. It stays in sight when the active scene is still, or
    // again, a GameScene.
    if (!ServiceLocator::UI->IsSceneActive("GameScene")) SetBoardOutOfSight(true);
    co_return;
}

ScreenTask GameScene::FollowBattle() {
    while (true) {
        waveBar_->UpdateBarProgress();
        const auto state = ServiceLocator::GameLoopManager->State();
        // An armed power-up holds the continue button back even while the loop waits for the
        // player.
        const bool isWaiting =
            state && state->waveState == WaveState::PendingPlayerInput && !state->activePowerUp;
        const int waveNumber = GameState::Player->CurWaveNumber();
        if (isWaveContinueShown_ != isWaiting || waveNumber_ != waveNumber) {
            isWaveContinueShown_ = isWaiting;
            waveNumber_ = waveNumber;
            emit waveContinueChanged();
        }
        const bool isDragging = state && state->curDraggingTower;
        // The exchange stores the new value and returns that of the last pass, so true before and
        // false now means that the tower was let go in between. PresentWin and IsPlayerBusy read
        // the same flag.
        const bool hasLetGo = std::exchange(isDragging_, isDragging) && !isDragging;
        co_await NextFrame();
        // A lesson may have waited for it, but what a wave has won comes first, after a moment's pause.
        if (hasLetGo && !ServiceLocator::UI->IsDialogOpen() &&
            !ServiceLocator::GameLoopManager->IsGamePaused())
            UXScriptManager::Ask(schema::GameScriptContext);
        co_await EndOfFrame();  // behind the battle's step
    }
}

// --- Lessons -----------------------------------------------------------------------------------------------

// Most lessons ask for a wave without a kill, and so come between two fights. A fight that has only just
// begun has none either, but nothing interrupts it. One that the game was left in has its kills, but nobody
// to show.
bool GameScene::CanStartUXScript() const {
    if (GetOpenPanel() || hadLesson_ || IsPlayerWaiting()) return false;
    const auto state = ServiceLocator::GameLoopManager->State();
    const bool isFighting = GameState::Player->Record().wave_kill_count() > 0;
    // The two sides must differ. No kills and no enemies, or kills and enemies, let a lesson
    // start; enemies without a kill, or kills without an enemy, don't.
    return !state || (!state->curDraggingTower && isFighting != state->activeEnemyInfos.empty());
}

void GameScene::OnEnemyKilled() {
    // CanStartUXScript refuses while the flag is set, so it is cleared ahead of the question. A
    // lesson given between two waves thus doesn't use up the new wave's.
    if (GameState::Player->Record().wave_kill_count() == 1) hadLesson_ = false;
    UXScriptManager::Ask(schema::GameScriptContext);
}

// --- Panels ------------------------------------------------------------------------------------------------

BattlePanel* GameScene::GetOpenPanel() const {
    // The order matters while two are open, as in the middle of OnChestOpened: the tower menu
    // comes before the shop.
    for (BattlePanel* panel : std::array<BattlePanel*, 3>{towerMenu_, shopMenu_, map_})
        if (panel && panel->IsOpen()) return panel;
    return nullptr;
}

void GameScene::OnEscapePressed() {
    if (BattlePanel* panel = GetOpenPanel()) panel->OnEscapePressed();
    else BaseScene::OnEscapePressed();
}

void GameScene::HideOpenPanel() {
    if (BattlePanel* panel = GetOpenPanel()) panel->Hide();
}

// What a wave has won is shown with its other rewards. A chest from the shop's panel leads on to what its
// cards have made possible.
void GameScene::OnChestOpened(const schema::ChestOpenedModelEvent& event) {
    // BeginAfterWave takes these chests out again and shows them.
    if (event.context() == NameOf(GrantContextType::WaveComplete)) return wonChests_.push_back(event);
    if (event.context() == NameOf(GrantContextType::ProgressWaves)) return;  // a developer's leap wins dozens
    TaskExtensions::WrapErrors(ChestOpenedDialog::Display(event));
    // A chest opened outside the shop's panel, or while a ShopDialog exists, leaves the panels as
    // they are.
    if (!shopMenu_ || !shopMenu_->IsOpen() || SceneBindings::Instance()->findChild<ShopDialog*>()) return;
    if (!Feature::IsUnlocked(KnownETs::TowerMenuFeature)) return;
    const std::optional<int> upgradable = FindFirstUpgradable();
    if (!upgradable) return;
    // The tower menu opens before the shop is hidden. The other way round, the listener in Setup
    // would find both closed and raise OnShopClosed, and the battle would lose its pause for a
    // moment.
    towerMenu_->ShowAt(*upgradable);
    shopMenu_->Hide();
}

// --- After a wave ------------------------------------------------------------------------------------------
// Nothing takes a tower out of the player's hand: whatever follows a wave waits until it is let go, and a
// prompt for another wave.

static void PlaySound(std::string_view name) {
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip(name);
}

// Behind a stage's last wave the bar stays as it is.
void GameScene::SetupProgressBar() {
    const Player& player = *GameState::Player;
    const schema::StageComponent* stage = player.CurStage();
    // The index starts at 0: in a stage of 30 waves 29 is the last, and 30 leaves the bar
    // untouched.
    if (stage && player.Record().cur_wave_index() < stage->waves_size()) waveBar_->SetupProgressBar();
}

void GameScene::BeginAnew() {
    SetupProgressBar();
    emit begunAnew();
}

// Makes one offer at most. A lost boss wave gets its own booster or nothing; any other loss tries
// a lesson first, then the tower booster, then the coin booster.
static void OfferHelp(const schema::WaveUpdateModelEvent& loss) {
    const Player& player = *GameState::Player;
    if (player.IsBossWave(loss.last_wave_index())) {
        // A boss with no wave before it sends nobody back, and comes again by itself.
        const std::int32_t lost = player.GetWaveNumberFromWaveIndexAndExtraWaveIndex(
            loss.last_wave_index(), loss.last_extra_wave_index());
        // The first time closing the dialog helps, too, and afterwards only a video.
        const bool canHelp =
            !player.CheckFlag(SavedFlags::RefusesAdverts) || !player.CheckFlag(SavedFlags::BossBonusTaken);
        // The current number is below the lost one only if the loss has sent the player back, say
        // from wave 20 to 19.
        if (canHelp && player.LostBossWave() && player.CurWaveNumber() < lost)
            TaskExtensions::WrapErrors(
                ActivateBossBoosterDialog::Display(loss.last_wave_index(), loss.last_extra_wave_index()));
        return;
    }
    if (UXScriptManager::Ask(schema::WaveLostContext)) return;
    if (!Feature::IsUnlocked(KnownETs::WaveFailedDialogFeature) || player.IsSubscriptionActive()) return;
    if (IsWorthOffering(schema::BoosterTowers))
        TaskExtensions::WrapErrors(ActivateTowerBoosterDialog::Display(true));
    else if (IsWorthOffering(schema::BoosterCoins))
        TaskExtensions::WrapErrors(ActivateCoinBoosterDialog::Display(true));
}

void GameScene::OnWaveUpdate(const schema::WaveUpdateModelEvent& event) {
    const Player& player = *GameState::Player;
    // The index alone doesn't tell, since 0 is also the first wave of a stage that has only begun.
    // The win and the completed stage must come with it.
    const bool isStageWon = event.completed() && player.Record().cur_wave_index() == 0 &&
                            player.IsStageComplete(player.Record().cur_stage_etid());
    isNextStageDue_ = isStageWon || StageCompleteDialog::IsOnlyWay();
    if (!isNextStageDue_) SetupProgressBar();  // else the bar would fall back to the first wave
    powerUpSlots_->UpdatePowerUpSlots(true);
    hadLesson_ = false;
    // A boss replay gets no signals, sounds or offers, but the bar, the slots and the lesson flag
    // above are brought up to date all the same.
    if (BossReplay::IsUnderWay) return;

    if (event.completed()) {
        const std::int32_t won = player.GetWaveNumberFromWaveIndexAndExtraWaveIndex(
            event.last_wave_index(), event.last_extra_wave_index());
        // The second value is true when the win hasn't moved the player on, so that after wave 12
        // the current one is still 12.
        emit waveWon(won, won == player.CurWaveNumber());
        PresentWin(event.complete_grants());
    } else {
        emit waveLost();
        PlaySound("WaveLost");
        PresentLoss(event);
    }
}

void GameScene::BeginAfterWave() {
    // The exchange empties the list before a dialog opens, so no chest is shown twice, and one won
    // meanwhile is kept for the next wave's end.
    for (const schema::ChestOpenedModelEvent& chest : std::exchange(wonChests_, {}))
        TaskExtensions::WrapErrors(ChestOpenedDialog::Display(chest));
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
}

// The grants come by value, like the event of PresentLoss: the coroutine goes on after
// OnWaveUpdate has returned, when a reference into its event might no longer hold.
ScreenTask GameScene::PresentWin(GrantList grants) {
    {
        // The pause ends with this block, so the battle runs on while a tower is still in the
        // player's hand.
        const GameplayPause moment;
        co_await Delay(500ms);
    }
    // At once, so that the next wave's signal comes behind it.
    const auto isChest = [](const schema::Grant& grant) { return grant.grant_type() == schema::ChestGrant; };
    if (std::ranges::none_of(grants, isChest)) PlaySound("WaveWon");

    // Noted before the wait, since the flag is false behind it. Whoever was holding a tower gets
    // no interstitial for this wave.
    const bool wasBusy = isDragging_;
    while (isDragging_) co_await NextFrame();
    BeginAfterWave();
    // Chests alone, or no grants, open no dialog here, because all_of is true for an empty list as
    // well. A chest with coins does open it, though the chest has kept the sound above silent.
    if (!std::ranges::all_of(grants, isChest))
        TaskExtensions::WrapErrors(WaveCompleteGrantsDialog::Display(grants));
    // Its news come first, but what it pays may take a while.
    if (const auto rewardedPlay = ServiceLocator::RewardedPlay; rewardedPlay && rewardedPlay->HasBarNews())
        TaskExtensions::WrapErrors(rewardedPlay->FlushRewardedProgressiveQueuedEvents());
    EndAfterWave(!wasBusy);
}

bool GameScene::IsPlayerBusy() const {
    return isDragging_ || GetOpenPanel() || ServiceLocator::UI->IsDialogOpen() ||
           UXScriptManager::IsScriptRunning();
}

ScreenTask GameScene::PresentLoss(schema::WaveUpdateModelEvent event) {
    BeginAfterWave();
    co_await Delay(1500ms);  // the words of comfort are read first
    // Taken after the delay: a player who is busy by now still gets the offer of help once free,
    // but no interstitial.
    const bool wasBusy = IsPlayerBusy();
    while (IsPlayerBusy()) co_await NextFrame();
    // The player may have set out for another scene during the waits. Then both the offer and
    // EndAfterWave are left out.
    if (IsPlayerWaiting()) co_return;
    OfferHelp(event);
    // An offer of help keeps all prompts away. Whoever refuses adverts gets neither.
    EndAfterWave(!wasBusy && !GameState::Player->CheckFlag(SavedFlags::RefusesAdverts));
}

void GameScene::EndAfterWave(bool mayPrompt) {
    // A stage that is due goes ahead of lesson and interstitial, whatever mayPrompt says.
    if (isNextStageDue_) return TaskExtensions::WrapErrors(StageCompleteDialog::Display());
    if (IsPlayerWaiting()) return;
    // A lesson is asked for only while no dialog is open, and one that starts takes the place of
    // the interstitial.
    const bool isTaught =
        !ServiceLocator::UI->IsDialogOpen() && UXScriptManager::Ask(schema::GameScriptContext);
    if (mayPrompt && !isTaught)
        InterstitialPlanner::PromptInterstitial(InterstitialPlanner::GetLevelAutoPrompt);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void GameScene::OnWaveContinueButtonClicked() {
    // The scene starts no wave itself. The loop takes the event, and FollowBattle hides the button
    // once the loop has left PendingPlayerInput.
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::PlayerInputReceived{});
}

void GameScene::OnReplayBoss() { TaskExtensions::WrapErrors(BossReplay::Start(BossReplay::Help::None)); }

void GameScene::OnSettingsClicked() {
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
    log.Info("Settings clicked!");
    TaskExtensions::WrapErrors(SettingsDialog::Display());
}

}

#include "moc_game_scene.cpp"
