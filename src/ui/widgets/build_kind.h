#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

#include "runtime/game_constants.h"

namespace Zedoza::Game {

// Tells layouts which build they are part of.
class BuildKind : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static bool IsRelease() { return GameConstants::IsReleaseBuild; }
};

}
