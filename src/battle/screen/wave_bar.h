#pragma once

#include <QQmlListProperty>
#include <QQuickItem>
#include <vector>

#include "battle/screen/wave_bar_segment.h"

namespace Zedoza::Game {

// The waves since the last boss through the next one, and how far the current one is fought.
class WaveBar : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlListProperty<Zedoza::Game::WaveBarSegment> segments READ QmlSegments NOTIFY lengthChanged)
    Q_PROPERTY(int curBarIndex MEMBER curBarIndex_ NOTIFY curBarIndexChanged)
    Q_PROPERTY(float progress MEMBER progress_ NOTIFY progressChanged)  // 0 to 1

public:
    void SetupProgressBar();   // for the player's current wave
    void UpdateBarProgress();  // by the health that the wave has left

    const std::vector<WaveBarSegment*>& Segments() const { return segments_; }

signals:
    void lengthChanged();
    void curBarIndexChanged();
    void progressChanged();

private:
    QQmlListProperty<WaveBarSegment> QmlSegments();

    std::vector<WaveBarSegment*> segments_;
    int waveIndex_ = 0;  // the player's, but behind a stage's last wave
    int curBarIndex_ = 0;
    float progress_ = 0;
};

}
