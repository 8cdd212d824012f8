#pragma once

#include <vector>

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

struct Touch {
    int id;  // no other touch ever has the same, though its finger comes again
    int fingerId;
    Vector2 beganAt;
    Vector2 position;  // where it is now, or was lifted
    bool isLifted = false;
    bool isLost = false;         // what it was about to do is off
    bool wasSeen = false;        // by a step
    bool cameAfterLift = false;  // of the finger that the battle follows, if there was one
};

// The fingers that went down on the board itself, not on a button above it. Whoever shows the board reports
// them; the battle looks at them once a step.
class TouchInput {
public:
    void Press(int fingerId, Vector2 position);
    void Move(int fingerId, Vector2 position);
    void Release(int fingerId);
    void LoseDown();  // something else has taken over those that are down, such as a dialog that opens
    void LoseAll();   // also those that were lifted while the battle stood still

    const std::vector<Touch>& Touches() const { return touches_; }  // in the order in which they went down
    // A finger that was lifted goes only now, so that a step sees the shortest tap. If the battle stood
    // still, a finger that it was following stays where it was lifted until a step has seen that too.
    void FinishFrame(bool hadStep);

private:
    Touch* FindDown(int fingerId);

    std::vector<Touch> touches_;
    int nextId_ = 0;
};

}
