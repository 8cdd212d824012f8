/*
 * Turns wave updates into a plain wave number and a flag for new wins, and passes on just those
 * whose subject marks a win.
 */
#include "commands/battle/won_wave.h"

#include "player/model_events.h"
#include "player/player.h"

namespace Zedoza::Game {

Subscription WonWave::Subscribe(Player& player, std::function<void(const WonWave&)> handler) {
    // The handler keeps a reference to the player, who therefore has to outlive the subscription.
    return ModelEventsOf(player).Subscribe(
        schema::ModelEvent::kWaveUpdate, {},
        [&player, handler = std::move(handler)](const schema::ModelEvent& event) {
            const schema::WaveUpdateModelEvent& update = event.wave_update();
            if (event.subject() != NewWave && event.subject() != OldWave) return;
            handler({player.GetWaveNumberFromWaveIndexAndExtraWaveIndex(update.last_wave_index(),
                                                                        update.last_extra_wave_index()),
                     event.subject() == NewWave});
        });
}

}
