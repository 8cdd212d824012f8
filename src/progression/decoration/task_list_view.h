#pragma once

#include <QtQml/qqmlregistration.h>
#include <set>

#include "ui/items/screen_item.h"
#include "ui/widgets/price.h"

namespace Zedoza::Game {

// A chain's row: its first task that is not complete, else its last.
struct TaskListItemView {
    Q_GADGET

public:
    static TaskListItemView Setup(std::int32_t taskEtid);

    FIELD(int, taskEtid);
    FIELD(QString, name);
    FIELD(QString, icon);  // an asset
    FIELD(Price, price);
    FIELD(bool, isCompleted);  // the whole chain
    FIELD(int, tabs);
    FIELD(int, completeTabs);
    FIELD(bool, isResting);  // paid, or so new in its place that a second tap is still meant for the last one
};

// The tasks of a world, by their chains. A tap completes one, or leads to the shop's coins.
class TaskListView : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)

public:
    void Setup(std::string_view taskGroupId);
    Q_INVOKABLE void OnClicked(int taskEtid);

protected:
    void componentComplete() override;

private:
    void Render();
    ScreenTask LetRest(std::int32_t newTaskEtid);

    std::vector<std::int32_t> tasks_;  // until the next Setup, however far their chains have come
    std::multiset<std::int32_t> newTasks_;
    ListModel<TaskListItemView> rows_;
};

}
