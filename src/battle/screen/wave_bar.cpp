/*
 * Shows the run of waves that ends with the next boss, and how far the current wave is beaten.
 * SetupProgressBar chooses the run and remembers the wave it was built for. UpdateBarProgress
 * compares that wave with the record and reads the enemies' health from the battle's state. The
 * bar moves on only when SetupProgressBar is called again.
 */
#include "battle/screen/wave_bar.h"

#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

static const QmlType<WaveBar> registered;

void WaveBar::SetupProgressBar() {
    const Player& player = *GameState::Player;
    const schema::StageComponent* stage = player.CurStage();
    const int current = player.Record().cur_wave_index();
    if (!stage || current >= stage->waves_size()) return;

    // Back to just after the previous boss, then forward to the next boss or the stage's last
    // wave. With bosses at indexes 4 and 9 and the current wave at 6, the run is 5 to 9: five
    // segments, the second one current.
    int first = current;
    while (first > 0 && !stage->waves(first - 1).is_boss_wave()) --first;
    int last = current;
    while (last + 1 < stage->waves_size() && !stage->waves(last).is_boss_wave()) ++last;

    const std::size_t length = last - first + 1;
    const bool hasLengthChanged = length != segments_.size();
    // Segments are kept and refilled while the length stays the same. Otherwise the old ones go by
    // deleteLater, since QML may still be using them.
    if (hasLengthChanged) {
        for (WaveBarSegment* segment : std::exchange(segments_, {})) segment->deleteLater();
        while (segments_.size() < length) segments_.push_back(new WaveBarSegment(this));
    }
    for (int index = first; index <= last; ++index)
        segments_[index - first]->Setup(player, stage->waves(index), player.GetWaveNumberFromWaveIndex(index),
                                        index);
    waveIndex_ = current;
    curBarIndex_ = current - first;
    if (hasLengthChanged) emit lengthChanged();
    emit curBarIndexChanged();
}

void WaveBar::UpdateBarProgress() {
    const auto state = ServiceLocator::GameLoopManager->State();
    // The record has moved past the wave that the bar shows, so the bar is full even when there is
    // no enemy health to measure.
    const bool isWon = GameState::Player->Record().cur_wave_index() != waveIndex_;
    float progress = isWon ? 1 : 0;
    // With 750 of 1000 health left, progress is 0.25. The test also keeps a total of zero out of
    // the division.
    if (state && state->totalEnemyHealth > 0)
        progress = 1 - static_cast<float>((state->enemyHealthLeft / state->totalEnemyHealth).ToDouble());
    if (std::exchange(progress_, progress) != progress) emit progressChanged();
}

QQmlListProperty<WaveBarSegment> WaveBar::QmlSegments() {
    using List = QQmlListProperty<WaveBarSegment>;
    // Only count and at are given, so QML can read the list but not change it.
    return {
        this, nullptr,
        [](List* list) -> qsizetype { return static_cast<WaveBar*>(list->object)->segments_.size(); },
        [](List* list, qsizetype index) { return static_cast<WaveBar*>(list->object)->segments_[index]; }};
}

}

#include "moc_wave_bar.cpp"
