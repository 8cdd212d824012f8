#pragma once

#include <QQuickItem>
#include <QUrl>

namespace Zedoza::Game {

class Player;

// The banner that tells which wave begins. Its layout plays it and reports the moments that others wait for.
class WaveBeginText : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER text_ NOTIFY changed)
    Q_PROPERTY(bool isBoss MEMBER isBoss_ NOTIFY changed)
    Q_PROPERTY(QUrl bossIcon MEMBER bossIcon_ NOTIFY changed)
    Q_PROPERTY(bool isPaused MEMBER isPaused_ NOTIFY isPausedChanged)

public:
    // The wave that the player is at.
    void UpdateWave(const Player& player);
    void SetPaused(bool isPaused);
    void Reset();

    bool IsPlaying() const { return isPlaying_; }
    bool IsBoss() const { return isBoss_; }

    // For the layout.
    Q_INVOKABLE void OnPlayWaveBeginSound() { emit soundBegan(); }
    Q_INVOKABLE void OnFinished() { Reset(); }

signals:
    void changed();
    void isPausedChanged();
    void started();
    void stopped();
    void soundBegan();

private:
    QString text_;
    bool isBoss_ = false;
    QUrl bossIcon_;
    bool isPaused_ = false;
    bool isPlaying_ = false;
};

}
