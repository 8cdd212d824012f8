#pragma once

#include <QColor>
#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace schema {
class WaveConfig;
}

namespace Zedoza::Game {

class Player;

// One wave on the wave bar: who comes, and what it brings to win it.
class WaveBarSegment : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int waveNumber MEMBER waveNumber_ NOTIFY changed)
    Q_PROPERTY(Phase phase MEMBER phase_ NOTIFY changed)
    Q_PROPERTY(bool isBoss MEMBER isBoss_ NOTIFY changed)
    Q_PROPERTY(bool canReplay MEMBER canReplay_ NOTIFY changed)  // a boss that sent the player back
    Q_PROPERTY(QString enemyIcon MEMBER enemyIcon_ NOTIFY changed)
    Q_PROPERTY(QColor enemyColor MEMBER enemyColor_ NOTIFY changed)  // transparent without a resistance
    Q_PROPERTY(QString rewardIcon MEMBER rewardIcon_ NOTIFY changed)

public:
    enum Phase { Finished, Current, Next };
    Q_ENUM(Phase)

    using QObject::QObject;

    void Setup(const Player& player, const schema::WaveConfig& wave, int waveNumber, int waveIndex);

signals:
    void changed();

private:
    int waveNumber_ = 0;
    Phase phase_ = Next;
    bool isBoss_ = false;
    bool canReplay_ = false;
    QString enemyIcon_;
    QColor enemyColor_;
    QString rewardIcon_;
};

}
