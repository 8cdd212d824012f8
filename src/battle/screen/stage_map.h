#pragma once

#include <QUrl>

#include "battle/screen/battle_panel.h"
#include "ui/base_scene.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

// A stage, on the map and in the list of stages.
struct MapNode {
    Q_GADGET

public:
    FIELD(int, etid);
    FIELD(QString, name);
    FIELD(QUrl, background);
    FIELD(int, unlockWave);
    FIELD(bool, isLocked);  // the player has not come so far
    FIELD(bool, isComplete);
    FIELD(bool, isCurrent);
    FIELD(bool, followsComplete);
};

// Shows how far the player has come.
class MapPanel : public BattlePanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* mapNodes MEMBER mapNodes_ CONSTANT)
    SHOWN(QString, mapWaveText);

public:
    Q_INVOKABLE void GoToPlayer();
    Q_INVOKABLE void LoadWorldView();

private:
    void OnShowing() override;

    ListModel<MapNode> mapNodes_;
};

// Lets the player choose the stage. However it is left, a new battle begins.
class WorldScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* stages MEMBER stages_ CONSTANT)
    SHOWN(QString, note);  // what a trip costs; empty if nothing

public:
    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments) override;
    QCoro::Task<> OnDisplayed() override;
    void OnEscapePressed() override;

    Q_INVOKABLE void OnStageSelected(int stageEtid);

private:
    ListModel<MapNode> stages_;
};

}
