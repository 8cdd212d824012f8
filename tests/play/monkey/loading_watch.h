#pragma once

#include <QPointer>

namespace Zedoza::Game {

class LoadingScreen;

// A loading screen goes with the answer that it waits for, and when the player leaves it. Throws when one
// stays.
class LoadingWatch {
public:
    void Count();          // at each frame
    void ExpectToLeave();  // the player does what leaves it, if it offers that

private:
    int idleFrames_ = 0;
    int heldFrames_ = 0;  // until the last reply on a slow line is through
    QPointer<LoadingScreen> left_;
    int leftFrames_ = 0;  // ago
};

}
