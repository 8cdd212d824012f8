#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Shown in the developers' test mode: steps through all towers, two at a time beside the path.
class TowerPresets : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, leftTowerText);
    SHOWN(QString, rightTowerText);

public:
    Q_INVOKABLE void PrevTowerPreset();
    Q_INVOKABLE void NextTowerPreset();

protected:
    void componentComplete() override;

private:
    void Describe();
    void UpdateTowerPresets(int index);

    int presetTowerIndex_ = 0;
};

}
