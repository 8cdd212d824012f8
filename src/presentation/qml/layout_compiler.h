#pragma once

#include <QObject>
#include <QStringList>

namespace Zedoza::Game {

// Has the engine's own thread compile every layout ahead of its use, so that no screen waits for that: at
// once the loading screen, then the battle, then the others one by one.
class LayoutCompiler : public QObject {
public:
    LayoutCompiler();

    bool IsDone() const { return isDone_; }

private:
    void CompileNext();

    QStringList waiting_;
    bool isDone_ = false;
};

}
