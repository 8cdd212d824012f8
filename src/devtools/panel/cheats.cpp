/*
 * Implements the developer panel's buttons that act on the player or the battle. A handler reads
 * and checks its argument where it takes one, then usually queues an AdminCommand without waiting
 * for it, so the handler returns before the effect is certain. RunInTurn carries lists of
 * commands, SetWave follows its command with a battle reset, and the two simulation buttons hand
 * over to SimulationScene. A few handlers change preferences or the player directly.
 */
#include "devtools/panel/cheats.h"

#include "battle/board/game_board.h"
#include "commands/battle/booster_commands.h"
#include "commands/session/admin_command.h"
#include "common/texts/parse.h"
#include "devtools/game/simulation_scene.h"
#include "devtools/panel/developer_settings_dialog.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "player/stage_chain.h"
#include "presentation/sound_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using Panel = DeveloperSettingsDialog;
using TaskExtensions::WrapErrors;

static const Logger log("Zedoza.Game.DeveloperSettingsDialog");

void PlayCheatSound() { ServiceLocator::Sound->PlayClip("AdminAction"); }
// A missing argument and an empty one look the same to the handlers.
static std::string ArgumentOf(const Panel& panel) { return panel.GetArg(0).value_or(""); }

// Takes the vector by value so that the coroutine owns the commands across its waits. Each is
// finished before the next is queued, and an exception from one skips the rest as well as the
// closing log line.
static QCoro::Task<> RunInTurn(std::vector<PlayerCommand> commands) {
    for (PlayerCommand& command : commands) co_await PlayerCommand::Enqueue(std::move(command));
    log.Info("Command completed");
}

void Cheat(PlayerCommand command) {
    PlayCheatSound();
    WrapErrors(RunInTurn({std::move(command)}));
}

// --- What the player has -----------------------------------------------------------------------------------

static void ForEveryCard(PlayerCommand (*create)(std::int32_t cardEtid)) {
    // The whole list is built before the first command runs. Towers count only if they have an
    // upgrade cost, and the command is made for the card that the item links to, not for the item
    // itself.
    const Player& player = *GameState::Player;
    std::vector<PlayerCommand> commands;
    for (const schema::EntityTag tag : {schema::Tower, schema::TowerUtilities, schema::PowerUp})
        for (const schema::EntityTemplate* item : player.GetEntityTemplatesByTag(tag))
            if (tag != schema::Tower || item->components().has_upgrade_cost())
                commands.push_back(create(item->components().bidirectional_etid_link().etid()));
    WrapErrors(RunInTurn(std::move(commands)));
}

void OnAddCardsClicked(Panel&) {
    log.Info("On add cards");
    // A lambda passed here must not capture anything, since ForEveryCard takes a plain function
    // pointer.
    ForEveryCard([](std::int32_t card) { return AdminCommand::ResourceGrant(card, 100); });
}

void OnZeroCardsClicked(Panel&) {
    log.Info("On zero cards");
    ForEveryCard(AdminCommand::ZeroResource);
}

static std::optional<std::int32_t> FindEtid(std::string_view name) {
    const Player& player = *GameState::Player;
    // Asked first, so that an unknown name comes back as an empty optional and never reaches the
    // costly lookup.
    if (!player.EntityTemplateExists(name)) return {};
    return player.GetEntityTemplateByNameThisIsExpensive(name)->entity_template_id();
}

void OnGrantResourceClicked(Panel& panel) {
    const std::string name = ArgumentOf(panel);
    if (name.empty()) return log.Error("Set resource etid");
    if (const auto etid = FindEtid(name))
        WrapErrors(PlayerCommand::Enqueue(AdminCommand::GrantResource(*etid, 1)));
}

void OnOpenChestClicked(Panel& panel) {
    PlayCheatSound();
    log.Info("On test open boss chest");
    // GetArg leaves spaces in place, so " SomeChest , 2" has to be trimmed to give the name
    // SomeChest.
    const std::string name(Trim(ArgumentOf(panel)));
    if (name.empty())
        return log.Error("Open Chest needs a chest entity Id set in the Command Args input field");
    if (const auto etid = FindEtid(name)) WrapErrors(RunInTurn({AdminCommand::OpenChest(*etid)}));
    else log.Error("There is no chest with the given etid: ", name);
}

void OnToggleAdsClicked(Panel& panel) {
    const std::string counter(SavedCounters::AdvertsDisabled);
    // The counter says that adverts are disabled, so 1 switches them off. Any value below 1
    // becomes 1 and anything else becomes 0.
    Cheat(AdminCommand::SetCounter(counter, GameState::Player->GetCounterValue(counter) < 1 ? 1 : 0));
    panel.Close();
}

void OnCommandTestClicked(Panel&) {
    log.Info("Creating command test");
    WrapErrors(RunInTurn({AdminCommand::TestCounter("test_counter", 2)}));
}

// --- Where the player stands -------------------------------------------------------------------------------

static QCoro::Task<> SetWave(QPointer<Panel> panel, std::int32_t waveIndex) {
    co_await PlayerCommand::Enqueue(AdminCommand::SetWave(waveIndex));
    schema::WaveUpdateModelEvent event;
    // The indexes count from 0, so -1 stands before the first wave and tells listeners that none
    // has gone by.
    event.set_last_wave_index(-1);
    event.set_last_extra_wave_index(-1);
    GameState::Player->Events().Deliver(PackModelEvent(event));

    co_await ServiceLocator::GameLoopManager->Reset();
    // Settled again after the reset: the board may be seen only while the game's own scene is
    // active.
    GameBoard::Instance()->SetOutOfSight(!ServiceLocator::UI->IsSceneActive("GameScene"));
    // A closed panel must not take the pause, because OnClosing, which releases it, has already
    // run.
    if (panel && !panel->IsClosed()) panel->PauseNewBattle();
}

void OnSetWave(Panel& panel) {
    PlayCheatSound();
    log.Info("On set wave");
    const std::string argument = ArgumentOf(panel);
    if (argument.empty())
        return log.Error("Set Wave needs a wave number set in the Command Args input field");
    const auto number = ParseInteger<std::int32_t>(argument);
    if (!number)
        return log.Error(
            "Set Wave was expecting an integer in the Commands Ards input field but instead got ", argument);
    const auto [start, end] = GameState::Player->GetCurStageWaveNumbers();
    if (*number <= start || *number > end)  // start is the last wave of the stage before
        return log.Error("Wave number is out of range for the current stage (start = ", start,
                         ", end = ", end, ")");
    // Turns the overall wave number into an index within the stage. With start 20 and end 40, wave
    // 21 becomes 0 and wave 40 becomes 19, while 20 itself was refused above.
    WrapErrors(SetWave(&panel, *number - start - 1));
}

void OnProgressWavesClicked(Panel& panel) {
    const auto number = ParseInteger<std::int32_t>(ArgumentOf(panel));
    // One check covers an empty argument, text that is no integer, and numbers below 1.
    if (!number || *number < 1)
        return log.Error("Progress Waves needs a wave number set in the Command Args input field");
    // The limit is the wave count of the stage chain, not the end of the current stage as in
    // OnSetWave.
    const std::int32_t last = GameState::Player->Stages().CountWaves();
    if (*number > last) return log.Error("Progress Waves goes up to wave ", last);
    panel.Close();
    WrapErrors(SimulationScene::ProgressWaves(*number));
}

void OnMultiplayerTestClicked(Panel& panel) {
    panel.Close();
    WrapErrors(SimulationScene::BeginDuel());
}

// --- How the battle runs -----------------------------------------------------------------------------------

static const char* OnOrOff(bool isOn) { return isOn ? "ON" : "OFF"; }

void OnToggleMergeLevelRotationClicked(Panel&) {
    PlayCheatSound();
    const bool isOn = !ServiceLocator::Preferences->DebugMergeLevelRotationEnabled();
    ServiceLocator::Preferences->SetDebugMergeLevelRotationEnabled(isOn);
    log.Info("On toggle merge level rotation: ", OnOrOff(isOn));
}

void OnToggleTowerDebugModeClicked(Panel&) {
    PlayCheatSound();
    const bool isOn = !ServiceLocator::Preferences->DebugTestModeEnabled();
    ServiceLocator::Preferences->SetDebugTestModeEnabled(isOn);
    log.Info("On toggle test mode, test mode: ", OnOrOff(isOn));
    // Leaving the mode clears the board of the towers that TowerPresets forced onto it. Switching
    // it on needs no command here, as TowerPresets listens for the change and places its first
    // pair.
    if (!isOn) WrapErrors(RunInTurn({AdminCommand::ClearTowers()}));
}

// Past the pipeline: the next command saves it.
void OnResetPowerUpCooldownsClicked(Panel&) {
    constexpr int Slots = 6;
    // The slots' cooldown ids follow one another, so the slot number is simply added to the first
    // id.
    for (int slot = 0; slot < Slots; ++slot)
        GameState::Player->SetCooldown(Player::PowerUpSlotCooldownIdBegin + slot, 5);
}

void OnSetHyperModeMultiplierClicked(Panel& panel) {
    constexpr float Fastest = 100;  // beyond it a single step would span whole waves
    const std::string argument = ArgumentOf(panel);
    if (argument.empty())
        return log.Error("Set Hyper Mode Multiplier needs a multiplier set in the Command Args input field");
    bool isNumber = false;
    // QByteArray parses with a point whatever the device's locale. A decimal comma never gets this
    // far: GetArg splits there, so "1,5" arrives as "1".
    const float multiplier = QByteArray::fromStdString(argument).toFloat(&isNumber);
    if (!isNumber)
        return log.Error(
            "Set Hyper Mode Multiplier was expecting a float in the Commands Ards input field but instead "
            "got ",
            argument);
    // Written as a negated range so that NaN is refused too, since every comparison with it is
    // false. The bounds, 0.01 and 100, are themselves allowed.
    if (!(multiplier >= 1 / Fastest && multiplier <= Fastest))
        return log.Error("Set Hyper Mode Multiplier takes ", 1 / Fastest, " to ", Fastest, ", not ",
                         argument);
    WrapErrors(PlayerCommand::Enqueue(SetHyperModeCommand::Create(true, multiplier)));
}

void OnToggleHyperModeDebugClicked(Panel&) {
    Player& player = *GameState::Player;
    // Passes the player's present multiplier back in, so that switching the debug display does not
    // alter the speed.
    WrapErrors(PlayerCommand::Enqueue(SetHyperModeCommand::Create(true, player.GetHyperModeMultiplier())));
    player.ToggleHyperModeDebug();
}

}
