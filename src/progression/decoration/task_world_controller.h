#pragma once

#include <map>

#include "progression/decoration/task_world_object.h"

namespace schema {
class TaskWorldComponent;
class TaskWorldMarkerObjectParams;
class TaskWorldObjectParams;
}

namespace Zedoza::Game {

// The root of a world's layout, which draws its ground. It holds the objects in their drawing order, and the
// markers above them. Delays are seconds. A layout that is missing fails the task that needs it.
class TaskWorldController : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* container MEMBER container_)

public:
    void Init(const schema::TaskWorldComponent& world);  // throws for an object id that is repeated

    ScreenTask AddTaskToWorld(const schema::TaskWorldMarkerObjectParams& params, bool animateIn);
    ScreenTask RemoveTaskFromWorld(std::int32_t taskEtid) { return RemoveWorldObject(taskEtid, markers_, 0); }
    // An object of id 0 just stands there: it is neither animated nor ever removed.
    ScreenTask AddItemToWorld(const schema::TaskWorldObjectParams& params, bool animateIn,
                              float animDelay = 0);
    ScreenTask RemoveItemFromWorld(std::int32_t id, float animDelay) {
        return RemoveWorldObject(id, objects_, animDelay);
    }

    void SetGrayscaleEnabled(bool isEnabled);  // of the objects that stand now

private:
    using Placed = std::map<std::int32_t, TaskWorldObject*>;

    ScreenTask RemoveWorldObject(std::int32_t id, Placed& placed, float animDelay);

    QQuickItem* container_ = this;
    Placed markers_;  // by task
    Placed objects_;
    std::map<std::int32_t, QQuickItem*> placeholders_;
};

}
