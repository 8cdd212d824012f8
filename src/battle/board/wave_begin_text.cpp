/*
 * Fills the wave banner and tracks whether it is playing. UpdateWave starts it; it ends through
 * Reset, called from outside or by the layout through OnFinished.
 */
#include "battle/board/wave_begin_text.h"

#include <utility>

#include "common/texts/qt_text.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const QmlType<WaveBeginText> registered;

// The picture of the first enemy; the others are company.
static QUrl FindBossIcon(const Player& player, std::int32_t waveIndex) {
    const schema::WaveConfig* wave = player.GetWaveConfig(waveIndex);
    // An unknown or empty wave has no boss, and then the icon stays empty.
    const schema::EntityTemplate* boss =
        wave && wave->enemies_size() ? player.GetEntityTemplateById(wave->enemies(0).etid()) : nullptr;
    return boss ? ServiceLocator::AssetManager->FindSprite(boss->components().enemy().wave_progress_icon())
                : QUrl();
}

void WaveBeginText::UpdateWave(const Player& player) {
    const std::int32_t waveIndex = player.Record().cur_wave_index();
    text_ = ToQt(player.CurWaveString());
    isBoss_ = player.IsBossWave(waveIndex);
    bossIcon_ = isBoss_ ? FindBossIcon(player, waveIndex) : QUrl();
    // Set before the signals, so that a listener that asks IsPlaying gets true. The texts are
    // announced before the start, so that the banner doesn't begin with those of the last wave.
    isPlaying_ = true;
    emit changed();
    emit started();
}

void WaveBeginText::SetPaused(bool isPaused) {
    if (std::exchange(isPaused_, isPaused) != isPaused) emit isPausedChanged();
}

void WaveBeginText::Reset() {
    // Whichever end comes second finds it false, so stopped is sent once per showing.
    if (!std::exchange(isPlaying_, false)) return;
    emit stopped();
}

}

#include "moc_wave_begin_text.cpp"
