/*
 * Makes the latest main scene root reachable from everywhere and passes the blur on to its layout.
 */
#include "ui/scenes/scene_bindings.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<SceneBindings> registered;

static SceneBindings* instance = nullptr;

SceneBindings::SceneBindings() { instance = this; }

SceneBindings::~SceneBindings() {
    // If a newer root has registered meanwhile, its pointer must survive the end of this one.
    if (instance == this) instance = nullptr;
}

SceneBindings* SceneBindings::Instance() { return instance; }

void SceneBindings::SetBlur(Blur blur, bool isAnimated) {
    // Set before the blur, so that the layout knows whether to animate when the blur changes.
    isBlurAnimated_ = isAnimated;
    emit isBlurAnimatedChanged();
    blur_ = blur;
    emit blurChanged();
}

}

#include "moc_scene_bindings.cpp"
