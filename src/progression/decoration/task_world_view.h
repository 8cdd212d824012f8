#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace schema {
class TaskWorldComponent;
class TaskWorldMarkerObjectParams;
}

namespace Zedoza::Game {

class TaskWorldController;

// Shows one decoration world as the completed tasks have left it. Its owner tells it of each completion.
class TaskWorldView : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT

public:
    // Both replace the world before, and throw when this one can't be loaded.
    void Setup(std::int32_t worldEtid);  // with a marker for each active task
    // A still picture; as if completed it is grey and shows what the last task of each chain leaves.
    Q_INVOKABLE void SetupPreview(int worldEtid, bool previewCompleted);

    // The marker goes, the task's objects leave and enter, the new tasks' markers come.
    ScreenTask HandleTaskCompleted(std::int32_t completedTaskEtid, std::vector<std::int32_t> newTaskEtids);

private:
    void LoadWorld(std::int32_t worldEtid);
    void LoadCompletedTaskObjects(const std::vector<std::int32_t>& completedTasks);
    const schema::TaskWorldMarkerObjectParams* TryGetWorldTaskParams(std::int32_t taskEtid) const;
    ScreenTask PlaceTasksInWorld(std::vector<std::int32_t> taskEtids, bool animateIn);
    ScreenTask HandleCompletedTaskObjects(std::int32_t taskEtid);

    const schema::TaskWorldComponent* world_ = nullptr;
    QPointer<TaskWorldController> controller_;
};

}
