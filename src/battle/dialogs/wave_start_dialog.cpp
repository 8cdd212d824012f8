/*
 * Shows the number of the current wave and holds a callback for the close button to run.
 */
#include "battle/dialogs/wave_start_dialog.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"

namespace Zedoza::Game {

static const QmlType<WaveStartDialog> registered;

QCoro::Task<> WaveStartDialog::Display(std::function<void()> onStartCallback) {
    return ShowDialog<WaveStartDialog>("UI/Dialogs/WaveStartDialog", std::move(onStartCallback));
}

void WaveStartDialog::Show(std::function<void()> onStartCallback) {
    onStartCallback_ = std::move(onStartCallback);
    waveNumber_ = GameState::Player->CurWaveNumber();
}

void WaveStartDialog::OnCloseClicked() {
    // The exchange empties the member before the call, so a second click while the dialog closes
    // finds nothing to run.
    if (const auto callback = std::exchange(onStartCallback_, nullptr)) callback();
    Close();
}

}

#include "moc_wave_start_dialog.cpp"
