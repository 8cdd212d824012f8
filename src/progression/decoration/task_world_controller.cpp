/*
 * Places a world's objects and task markers in its container and takes them away again. Init must
 * come first, as it makes one placeholder per object id, and AddItemToWorld puts the object inside
 * its placeholder. Markers go straight into the container. Both kinds are kept in maps by id,
 * which turn away a second placing and serve the shared removal.
 */
#include "progression/decoration/task_world_controller.h"

#include "common/texts/text.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "schema/content/task.pb.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

static const QmlType<TaskWorldController> registered;

template <class Kind>
static Kind& Place(const std::string& layout, QQuickItem& parent) {
    auto* object = ServiceLocator::AssetManager->CreateAsset<Kind>(layout);
    if (!object) throw std::runtime_error("Failed to place " + layout);
    object->setParent(&parent);
    object->setParentItem(&parent);  // where its layout says
    return *object;
}

void TaskWorldController::Init(const schema::TaskWorldComponent& world) {
    for (const schema::TaskWorldObjectParams& params : world.task_object_params()) {
        if (placeholders_.contains(params.id()))
            throw std::runtime_error(Text("The object id ", params.id(), " is repeated in ", world.prefab()));
        auto* placeholder = placeholders_[params.id()] = new QQuickItem;
        UIUtils::SetParent(*placeholder, *container_);
        placeholder->setObjectName(Text("placeholder_", params.id()));
        // The placeholder holds the drawing order, so an object that enters late still lands
        // between the right neighbours.
        placeholder->setZ(params.sibling_index());
    }
}

ScreenTask TaskWorldController::AddTaskToWorld(const schema::TaskWorldMarkerObjectParams& params,
                                               bool animateIn) {
    if (params.task_prefab().empty() || markers_.contains(params.task_etid())) co_return;
    auto& marker = Place<TaskWorldMarkerObject>(params.task_prefab(), *container_);
    marker.setZ(std::numeric_limits<std::int32_t>::max());
    marker.Setup(params.task_etid());
    markers_[params.task_etid()] = &marker;
    if (animateIn) co_await marker.Show(0);
}

ScreenTask TaskWorldController::AddItemToWorld(const schema::TaskWorldObjectParams& params, bool animateIn,
                                               float animDelay) {
    if (objects_.contains(params.id())) co_return;
    auto& object = Place<TaskWorldObject>(params.prefab(), *placeholders_.at(params.id()));
    // The part after the last slash: "worlds/park/bench" gives "bench". Without a slash, rfind
    // gives npos, and npos + 1 is 0, so the whole path is kept.
    object.setObjectName(params.prefab().substr(params.prefab().rfind('/') + 1));
    if (params.id() == 0) co_return;
    objects_[params.id()] = &object;
    if (animateIn) co_await object.Show(animDelay);
}

ScreenTask TaskWorldController::RemoveWorldObject(std::int32_t id, Placed& placed, float animDelay) {
    // The entry leaves the map before the animation, so the id is free at once: a second removal
    // finds nothing, and a new object of that id can enter while the old one goes.
    const auto entry = placed.extract(id);
    if (!entry) co_return;
    co_await entry.mapped()->Hide(animDelay);
    entry.mapped()->deleteLater();
}

void TaskWorldController::SetGrayscaleEnabled(bool isEnabled) {
    for (const auto& [id, object] : objects_) object->SetGrayscaleEnabled(isEnabled);
}

}

#include "moc_task_world_controller.cpp"
