#pragma once

#include <QCoroTask>

namespace Zedoza::Game {

// What the towers earn while the game is closed. The save knows when it was last open.
class OfflineGains {
public:
    QCoro::Task<> CheckOfflineGains();  // once the game is loaded: pays them and welcomes the player back
    void OfflineTimestampUpdate();      // every frame from then on

private:
    double nextUpdate_ = 0;  // in seconds since start
};

}
