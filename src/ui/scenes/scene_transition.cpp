/*
 * Makes a coloured cover on the transition canvas and fades it; the caller awaits the fades and
 * deletes the cover afterwards.
 */
#include "ui/scenes/scene_transition.h"

#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "ui/items/animation.h"
#include "ui/items/ui_utils.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

static const QmlType<SceneTransition> registered;

SceneTransition* SceneTransition::Create(std::chrono::milliseconds duration, QColor color) {
    auto* transition =
        ServiceLocator::AssetManager->CreateAsset<SceneTransition>("SceneElements/SceneTransition");
    // LoadScene takes null to mean that it changes scenes without a fade.
    if (!transition) return nullptr;
    transition->color_ = color;
    emit transition->colorChanged();
    // A duration of 1 s gives two fades of 500 ms.
    transition->halfDuration_ = duration / 2;
    transition->setOpacity(0);
    UIUtils::SetParent(*transition, *SceneBindings::Instance()->TransitionCanvas);
    return transition;
}

// It is the scene that fades out: the cover itself goes from transparent to opaque.
QCoro::Task<> SceneTransition::FadeOut() {
    return Animate(this, "opacity", 1.0, halfDuration_, QEasingCurve::Linear);
}

QCoro::Task<> SceneTransition::FadeIn() {
    return Animate(this, "opacity", 0.0, halfDuration_, QEasingCurve::Linear);
}

}

#include "moc_scene_transition.cpp"
