/*
 * Shows one battle at a time and passes the player's input back to it. Initialize runs first and
 * starts the frame clock. Then Setup builds the stage and subscribes to the player's events,
 * UpdateState brings views, sounds and shakes in line with a state, and CleanUp clears the board
 * for the next Setup. Between these steps the clock drives OnFrame, which moves the swarm and fits
 * the world to the window. The battle's y grows upward and the world's downward, so positions
 * change the sign of y on their way between them.
 */
#include "battle/board/game_board.h"

#include <QPointer>
#include <QQuickWindow>
#include <algorithm>
#include <cmath>

#include "battle/board/buy_tower_button.h"
#include "battle/board/motion/frame_clock.h"
#include "battle/board/next_step.h"
#include "battle/board/path_line.h"
#include "battle/board/piece.h"
#include "battle/board/swarm/swarm.h"
#include "battle/board/towers/tower_placement.h"
#include "battle/board/viewport_manager.h"
#include "battle/board/wave_begin_text.h"
#include "commands/battle/tower_commands.h"
#include "player/model_events.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/scenes/safe_area.h"

namespace Zedoza::Game {

static const QmlType<GameBoard> registered;

constexpr int MouseFinger = -1;  // touches have ids from 0
// Five groups of three jerks: the fourth jerk starts at 3 * 0.1 + 0.45 = 0.75 s, the fifteenth and
// last at 14 * 0.1 + 4 * 0.45 = 3.2 s, and 0.35 s later the board is back in its place.
constexpr Shake BossShake{.count = 3,
                          .minDist = 10,
                          .maxDist = 30,
                          .delay = 0.1f,
                          .toMiddleTime = 0.35f,
                          .groups = 5,
                          .groupDelay = 0.45f};

// Turns null by itself when the board is destroyed, so Instance() does not return a dangling
// pointer.
static QPointer<GameBoard> instance;

GameBoard* GameBoard::Instance() { return instance; }

GameBoard::GameBoard() {
    setAcceptTouchEvents(true);
    setAcceptedMouseButtons(Qt::LeftButton);
}

GameBoard::~GameBoard() = default;

// Needs the views that are set as properties, and a window, since PlaceWorld asks it for its pixel
// ratio.
void GameBoard::Initialize() {
    setParent(parentItem());  // both end with the run
    instance = this;
    towers_.Init(*world_);
    field_.Init(*world_);
    const auto player = GameState::Player;
    // Without a player yet, animations run at their plain speed; a HyperModeUpdatedModelEvent
    // during a battle sets it anew.
    InitAnimDurations(player ? player->GetHyperModeMultiplier() : 1);
    connect(buyTowerButton_, &BuyTowerButton::clicked, this, &GameBoard::OnBuyTowerClicked);
    connect(waveBeginText_, &WaveBeginText::soundBegan, this, [this] {
        PlaySound(waveBeginText_->IsBoss() ? "BossWaveStart" : "WaveStart");
        if (waveBeginText_->IsBoss()) shake_.Start(BossShake);
    });
    // This subscription is kept as long as the board, while those in modelEvents_ end with their
    // battle.
    if (const auto& preferences = ServiceLocator::Preferences) {
        towers_.RotatesMergeLevel = preferences->DebugMergeLevelRotationEnabled();
        mergeLevelRotationChanges_ = preferences->OnDebugMergeLevelRotationChanged.Subscribe(
            [this](bool isEnabled) { towers_.RotatesMergeLevel = isEnabled; });
    }
    clock_ = std::make_unique<FrameClock>([this](float seconds) { OnFrame(seconds); });
    PlaceWorld({});
}

// A multiplier of 2 makes a merge last 0.5 / 2 = 0.25 s. The battle reads the same duration
// through MergeAnimDuration(), so both sides keep one time.
void GameBoard::InitAnimDurations(float multiplier) {
    constexpr float MergeAnimDurationBase = 0.5f;  // seconds
    towers_.MergeAnimDuration = MergeAnimDurationBase / multiplier;
    swarm_->Texts.SetSpeed(multiplier);
}

// --- A battle ----------------------------------------------------------------------------------------------

QCoro::Task<> GameBoard::Setup(std::shared_ptr<const GameLoopState> state) {
    // Also ends a pause that is left from the battle before.
    SetOutOfSight(false);
    activePlayerId_ = state->ActivePlayerId();
    activePlayer_ = state->ActivePlayerInfo().player;
    Player& player = *activePlayer_;
    // The callbacks reach into this board and its active player, so the subscriptions are kept in
    // modelEvents_ for CleanUp to drop.
    modelEvents_.push_back(MinMergeLevelUpgradeModelEvent::Subscribe(
        player, [this](const schema::MinMergeLevelUpgradeModelEvent& event) {
            for (const std::string& towerId : event.tower_ids()) towers_.UpdateMergeLevel(towerId);
        }));
    modelEvents_.push_back(WaveUpdateModelEvent::Subscribe(
        player, [this](const schema::WaveUpdateModelEvent&) { UpdateWave(); }));
    modelEvents_.push_back(AdBagModelEvent::Subscribe(player, [this](const schema::AdBagModelEvent& event) {
        towers_.UpdateMergeLevel(event.tower_id());
    }));
    modelEvents_.push_back(HyperModeUpdatedModelEvent::Subscribe(
        player,
        [this](const schema::HyperModeUpdatedModelEvent& event) { InitAnimDurations(event.multiplier()); }));

    // Builds what stays the same for the battle; owned cells and tower placements come with the
    // first UpdateState.
    CreateStage(*state);
    UpdateWave();
    // Nothing is awaited above, so the stage stands when the call returns.
    co_return;
}

void GameBoard::CreateStage(const GameLoopState& state) {
    const schema::StageComponent& stage = *state.ActivePlayerInfo().stage;
    pathLine_->SetStage(stage.stage_bkg_prefab());
    for (const PlayerInfo& playerInfo : state.playerInfos) pathLine_->AddPath(playerInfo.pathInfo);
    for (const MergeBoardInfo& board : state.mergeBoardInfos)
        mergeBoards_.push_back(
            AddPiece<QQuickItem>(*world_, "UI/GameLoop/MergeBoard", board.position, board.size));
    // Grooves mark the cells that are not owned yet: with 5 owned of 12 these are 5 to 11. They
    // stay until CleanUp, also where a cell is added later.
    for (std::size_t i = state.ActivePlayer().Record().mb_cell_states_size(); i < state.mbCellInfos.size();
         ++i)
        mergeBoards_.push_back(AddPiece<QQuickItem>(*world_, "UI/GameLoop/MergeBoardGroove",
                                                    state.mbCellInfos[i].position,
                                                    state.mbCellInfos[i].size));
    // The stage gives the middle of the button with y upward, while an item is placed by its top
    // left corner. With fewer than two numbers the button stays where it was.
    if (const auto& position = stage.buy_button_position(); position.size() >= 2)
        buyTowerButton_->setPosition(
            {position[0] - buyTowerButton_->width() / 2, -position[1] - buyTowerButton_->height() / 2});
    buyTowerButton_->setVisible(true);
    swarm_->Prepare(state);
}

void GameBoard::UpdateState(const GameLoopState& state) {
    swarm_->UpdateState(state);
    UpdatePlaces(state);
    towers_.UpdateTowers(state);
    field_.UpdateState(state);
    ShowArmedPowerUp(state.activePowerUp);
    // While no power-up is armed, the aim keeps its last value.
    if (state.activePowerUp) AimAtCrowd(state);
    UpdateEffects(state);
    buyTowerButton_->UpdateState(state);
}

// The cells and placements that the player owns; the battle may bring new ones.
void GameBoard::UpdatePlaces(const GameLoopState& state) {
    const schema::Player& player = state.ActivePlayer().Record();
    // Views are added at the end and not removed during a battle, so view i belongs to info i.
    // With 3 views, 5 owned and 4 infos it adds one, as the smaller number is the limit. A null
    // view still takes up its index, so those after it stay aligned.
    const auto addMissing = [&](auto& views, std::size_t owned, const auto& infos, const auto& add) {
        while (views.size() < std::min(owned, infos.size())) views.push_back(add(infos[views.size()]));
    };
    addMissing(
        activeMbCells_, player.mb_cell_states_size(), state.mbCellInfos, [&](const MergeBoardCellInfo& cell) {
            return AddPiece<QQuickItem>(*world_, "UI/GameLoop/MergeBoardCell", cell.position, cell.size);
        });
    addMissing(activeTowerPlacements_, player.tower_placement_states_size(),
               state.ActivePlayerInfo().towerPlacementInfos, [&](const TowerPlacementInfo& placement) {
                   return AddPiece<TowerPlacement>(*world_, "UI/GameLoop/TowerPlacement", placement.position);
               });

    const bool isInviting = FindNextStep(state.ActivePlayer()) == NextStep::Place;
    const auto& states = player.tower_placement_states();
    // OnlyInvitingPlacement overrides the usual rule: 2 lets just the third placement invite, and
    // NoPlacement, being -1, matches no index and silences them all. Without it, the free
    // placements invite while a tower waits to be placed.
    for (int i = 0; i < std::min<int>(states.size(), activeTowerPlacements_.size()); ++i)
        if (TowerPlacement* placement = activeTowerPlacements_[i])
            placement->SetInviting(OnlyInvitingPlacement ? *OnlyInvitingPlacement == i
                                                         : isInviting && states[i].placed_tower_id().empty());
}

// What is heard and felt of this step.
void GameBoard::UpdateEffects(const GameLoopState& state) {
    for (const auto& enemy : state.activeEnemyInfos)
        if (enemy->HasFlag(EnemyInfo::Dead)) PlaySound(enemy->component->died_audio_id());
    for (const auto& tower : state.activeTowerInfos) {
        if (tower->HasFlag(TowerInfo::Merged)) PlaySound("TowerMerge");
        if (!tower->HasFlag(TowerInfo::Fire)) continue;
        // A tower may have no component; its merge is heard all the same.
        if (const schema::TowerComponent* component = tower->Component())
            PlaySound(component->fire_audio_id());
    }
    for (const auto& info : state.activeProjectileInfos) {
        const schema::ProjectileComponent& projectile = *info->projectile;
        // Start replaces a running shake, so of several such impacts in one step the last one
        // counts. The number of groups keeps its default of one.
        if (info->HasFlag(ProjectileInfo::Impact) && projectile.impact_shakes_screen())
            shake_.Start({.count = projectile.shake_count(),
                          .minDist = projectile.shake_min_dist(),
                          .maxDist = projectile.shake_max_dist(),
                          .delay = projectile.shake_delay(),
                          .toMiddleTime = projectile.shake_to_middle_time(),
                          .startDelay = projectile.shake_start_delay()});
    }
}

// At the middle one of those in sight, else where the first comes in.
void GameBoard::AimAtCrowd(const GameLoopState& state) {
    constexpr float FullyInSight = 500;  // from the middle
    // Without enemies the aim stays as it was, and front() below needs at least one.
    if (state.activeEnemyInfos.empty()) return;
    std::vector<Vector2> crowd;
    for (const auto& enemy : state.activeEnemyInfos)
        if (std::abs(enemy->position.x) <= FullyInSight) crowd.push_back(enemy->position);
    // The middle is that of the list, not of the positions: of 5 enemies in sight it is the one at
    // index 2.
    const Vector2 target = crowd.empty() ? state.activeEnemyInfos.front()->position : crowd[crowd.size() / 2];
    // The clamp matters for an enemy that is still out of sight: one at (640, 100) gives the aim
    // (500, -100).
    aim_ = {std::clamp(target.x, -FullyInSight, FullyInSight), -target.y};
    emit aimChanged();
}

void GameBoard::ShowArmedPowerUp(const schema::EntityTemplate* powerUp) {
    // Runs with every state, so the exchange makes sure that the sprite is looked up and the
    // signal sent just when the power-up changes.
    if (std::exchange(armedPowerUpEt_, powerUp) == powerUp) return;
    armedPowerUp_ =
        powerUp ? ServiceLocator::AssetManager->FindSprite(powerUp->components().power_up().button_prefab())
                : QUrl();
    emit armedPowerUpChanged();
}

template <class Piece>
static void RemovePieces(std::vector<Piece*>& pieces) {
    // The vector is empty before the loop begins, and deleteLater leaves the pieces alive until
    // control is back in the event loop.
    for (Piece* piece : std::exchange(pieces, {}))
        if (piece) piece->deleteLater();
}

void GameBoard::CleanUp() {
    // Must come before the player is let go: a wave event after that would make UpdateWave
    // dereference null.
    modelEvents_.clear();
    activePlayer_ = nullptr;
    pathLine_->Clear();
    swarm_->Clear();
    towers_.Clear();
    field_.Clear();
    ShowArmedPowerUp(nullptr);
    RemovePieces(mergeBoards_);
    RemovePieces(activeMbCells_);
    RemovePieces(activeTowerPlacements_);
    buyTowerButton_->setVisible(false);
    waveBeginText_->Reset();
    // A pause must not carry over to the text of the next battle.
    waveBeginText_->SetPaused(false);
}

// --- Events ------------------------------------------------------------------------------------------------

void GameBoard::UpdateWave() { waveBeginText_->UpdateWave(*activePlayer_); }

// Reacts to one kind of event and ignores the others. Disabling spawns hides the wave text and
// pauses it with the swarm; enabling them undoes both, and a text that is still playing is updated
// again.
void GameBoard::OnEvent(const GameEvent& event) {
    const auto* spawn = std::get_if<GameEvents::SetSpawnDisabled>(&event);
    if (!spawn) return;
    waveBeginText_->setVisible(!spawn->isDisabled);
    if (spawn->isDisabled) OnPaused();
    else OnResumed();
    if (!spawn->isDisabled && waveBeginText_->IsPlaying()) UpdateWave();
}

// The frame clock runs on, so a shake still dies down and the world still follows the window.
void GameBoard::OnPaused() {
    waveBeginText_->SetPaused(true);
    swarm_->SetPaused(true);
}

void GameBoard::OnResumed() {
    waveBeginText_->SetPaused(false);
    swarm_->SetPaused(false);
}

void GameBoard::SetOutOfSight(bool isOutOfSight) {
    setVisible(!isOutOfSight);
    // The pause lasts as long as this object. The optional holds one at most, so hiding twice
    // needs no second call to show the board again.
    if (isOutOfSight) outOfSight_.emplace();
    else outOfSight_.reset();
}

void GameBoard::PlaySound(std::string_view name) {
    // Content may leave a sound's name empty, and there may be no sound manager; both mean
    // silence.
    if (const auto sound = ServiceLocator::Sound; sound && !name.empty()) sound->PlayClip(name);
}

// Between battles activePlayer_ is null and a click does nothing. Otherwise the purchase is queued
// as a command, and the board shows its result with a later state.
void GameBoard::OnBuyTowerClicked() {
    if (activePlayer_ && BuyTowerCommand::CanBuy(*activePlayer_))
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(BuyTowerCommand::Create(), activePlayerId_));
}

// Takes a place in battle coordinates; the path's lines are kept with y downward.
bool GameBoard::IsOnPath(Vector2 place) const { return pathLine_->IsOnPath({place.x, -place.y}); }

// Null past the end, as placements appear only once UpdateState has seen them owned.
TowerPlacement* GameBoard::GetTowerPlacement(std::size_t index) const {
    return index < activeTowerPlacements_.size() ? activeTowerPlacements_[index] : nullptr;
}

// --- Place on the screen -----------------------------------------------------------------------------------

void GameBoard::OnFrame(float seconds) {
    swarm_->Advance(seconds);
    PlaceWorld(shake_.Advance(seconds));
}

// With every frame, since the window may have changed.
void GameBoard::PlaceWorld(Vector2 shake) {
    ViewportManager& viewport = *ServiceLocator::ViewportManager;
    viewport.SetScreen(size());
    viewport.SetSafeArea(SafeArea::Instance().Top(), SafeArea::Instance().Bottom());
    world_->setPosition(viewport.ToScreen(shake));
    world_->setScale(viewport.SafeAreaScale());

    // In steps, so that not every pixel of a window that is being resized draws all pictures anew.
    const QPointF unit = world_->mapToScene({1, 0}) - world_->mapToScene({0, 0});
    // The mapped unit includes the scale set above, so this is the number of the screen's own
    // pixels for one board unit.
    const double pixels = unit.x() * window()->effectiveDevicePixelRatio();
    // Rounds up to eighths: 1.3 gives ceil(10.39) / 8 = 1.375. Taking off 0.01 keeps a tiny
    // rounding error above 1.25 from jumping to the next step.
    const double resolution = std::ceil(8 * pixels - 0.01) / 8;
    pathLine_->SetResolution(resolution);
    swarm_->SetResolution(resolution);
}

// --- Fingers -----------------------------------------------------------------------------------------------

static TouchInput& Touches() { return ServiceLocator::GameLoopManager->Touches(); }

// The item's own coordinates serve as the screen's, since PlaceWorld gives the viewport this
// item's size as its screen.
static Vector2 ToBoard(QPointF position) {
    return ServiceLocator::ViewportManager->GetGameMousePosition(position);
}

// One event may carry several fingers in different states. A finger that rests is passed on as a
// move to the same place.
void GameBoard::touchEvent(QTouchEvent* event) {
    for (const QEventPoint& point : event->points()) {
        const Vector2 position = ToBoard(point.position());
        if (point.state() == QEventPoint::Pressed) Touches().Press(point.id(), position);
        else if (point.state() == QEventPoint::Released) Touches().Release(point.id());
        else Touches().Move(point.id(), position);
    }
}

void GameBoard::mousePressEvent(QMouseEvent* event) {
    Touches().Press(MouseFinger, ToBoard(event->position()));
}

void GameBoard::mouseMoveEvent(QMouseEvent* event) {
    Touches().Move(MouseFinger, ToBoard(event->position()));
}

void GameBoard::mouseReleaseEvent(QMouseEvent*) { Touches().Release(MouseFinger); }

// When Qt takes the grab away no release event follows, so the fingers that are down are given up
// here.
void GameBoard::LoseFingers() { Touches().LoseDown(); }

}

#include "moc_game_board.cpp"
