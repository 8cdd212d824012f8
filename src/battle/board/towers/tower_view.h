#pragma once

#include <QQuickItem>
#include <QUrl>

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

// How a tower looks by its kind and merge level.
struct TowerLooks {
    Q_GADGET
    Q_PROPERTY(QUrl baseArt MEMBER baseArt)
    Q_PROPERTY(QUrl cannonArt MEMBER cannonArt)
    Q_PROPERTY(QUrl figureArt MEMBER figureArt)
    Q_PROPERTY(QUrl rankArt MEMBER rankArt)
    Q_PROPERTY(int mergeLevel MEMBER mergeLevel)
    Q_PROPERTY(double range MEMBER range)

public:
    QUrl baseArt, cannonArt;  // on a placement
    QUrl figureArt;           // on a merge board
    QUrl rankArt;
    int mergeLevel = 0;
    double range = 0;  // board units

    bool operator==(const TowerLooks&) const = default;
};

// What a tower is doing.
struct TowerPose {
    Q_GADGET
    Q_PROPERTY(bool isOnMergeBoard MEMBER isOnMergeBoard)
    Q_PROPERTY(bool isLifted MEMBER isLifted)
    Q_PROPERTY(bool isSelected MEMBER isSelected)
    Q_PROPERTY(bool isRangeShown MEMBER isRangeShown)
    Q_PROPERTY(bool rotatesMergeLevel MEMBER rotatesMergeLevel)

public:
    bool isOnMergeBoard = false;
    bool isLifted = false;    // by the player's finger
    bool isSelected = false;  // the lifted tower could merge with it
    bool isRangeShown = false;
    bool rotatesMergeLevel = false;  // with the cannon

    bool operator==(const TowerPose&) const = default;
};

// One tower on the board; its layout moves its parts.
class TowerView : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TowerLooks looks READ Looks NOTIFY looksChanged)
    Q_PROPERTY(TowerPose pose READ Pose NOTIFY poseChanged)
    Q_PROPERTY(double cannonAngle READ CannonAngle NOTIFY cannonAngleChanged)  // degrees; 0 is up

public:
    const TowerLooks& Looks() const { return looks_; }
    void SetLooks(const TowerLooks& looks);
    const TowerPose& Pose() const { return pose_; }
    void SetPose(const TowerPose& pose);
    double CannonAngle() const { return cannonAngle_; }
    void LookAtTarget(Vector2 target);

    Vector2 Place() const;  // of its middle, on the board
    void SetPlace(Vector2 place);

    // Took another tower in: it shrinks, and grows again with its new looks.
    void PlayMerged(const TowerLooks& looks, int duration);
    Q_INVOKABLE void ShowMerged() { SetLooks(mergedLooks_); }
    Q_INVOKABLE void Leave() { deleteLater(); }

signals:
    void looksChanged();
    void poseChanged();
    void cannonAngleChanged();

    // For the layout to play; durations are milliseconds.
    void appeared();  // on a merge board
    void levelChanged();
    void fired();
    void merged(int duration);
    void merging(QPointF to, int duration);  // was taken in by the tower there; at the end it leaves

private:
    TowerLooks looks_, mergedLooks_;
    TowerPose pose_;
    double cannonAngle_ = 0;
};

}
