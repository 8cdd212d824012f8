/*
 * Replaces the active scene by another, one load at a time. LoadScene queues the requests, covers
 * the screen if there is a scene to fade from, and has ReplaceScene set up the new scene and clean
 * up the old one. If the set-up throws, the old scene becomes active again, and the caller gets
 * the exception once the screen is uncovered.
 */
#include "ui/scene_loading.h"

#include <QScopeGuard>
#include <stdexcept>

#include "common/texts/text.h"
#include "presentation/asset_manager.h"
#include "presentation/drawing_buffers.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "ui/base_scene.h"
#include "ui/items/ui_utils.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/scenes/scene_transition.h"
#include "ui/ui_manager.h"

// How UIManager replaces one scene by another.
namespace Zedoza::Game {

using namespace std::chrono_literals;

void GoToScene(std::string name) {
    if (!ServiceLocator::UI->IsLoadingScene())
        TaskExtensions::WrapErrors(ServiceLocator::UI->LoadScene(std::move(name)));
}

QCoro::Task<BaseScene*> UIManager::LoadScene(std::string name, std::shared_ptr<BaseSceneArguments> arguments,
                                             bool fade) {
    const auto self = shared_from_this();  // a restart lets go of it
    // Works like a numbered ticket: with loadsAsked_ at 5 and loadsEnded_ at 3, this call draws 5
    // and waits until loads 3 and 4 have ended.
    const int turn = loadsAsked_++;
    // Counts the turn as ended after an exception too, or every later load would wait forever.
    const auto endTurn = qScopeGuard([this] { ++loadsEnded_; });
    while (turn != loadsEnded_) co_await NextFrame();

    QPointer<SceneTransition> transition;
    const auto uncover = qScopeGuard([&transition] {
        if (transition) transition->deleteLater();
    });
    if (ActiveScene) {
        if (fade) transition = SceneTransition::Create(1s, Qt::black);
        if (transition) co_await transition->FadeOut();
        if (OnCrossFadeHalfComplete) OnCrossFadeHalfComplete();
    }

    std::exception_ptr failure;
    QCoro::Task<> displayed;
    try {
        co_await ReplaceScene(std::move(name), std::move(arguments));
        displayed = ActiveScene->OnDisplayed();
    } catch (const std::exception&) {
        // A catch block cannot co_await, so the exception is kept until the fade-in is over.
        failure = std::current_exception();
    }
    if (transition) co_await transition->FadeIn();
    if (failure) std::rethrow_exception(failure);
    // OnDisplayed was called before the fade-in but is awaited only here, so the cover does not
    // stay up until it finishes. After a failure the task is empty and this line is not reached.
    co_await displayed;
    co_return ActiveScene;
}

QCoro::Task<> UIManager::ReplaceScene(std::string name, std::shared_ptr<BaseSceneArguments> arguments) {
    // The name serves as folder and as file: "Home" is loaded from "SceneElements/Home/Home".
    const QPointer scene =
        ServiceLocator::AssetManager->CreateAsset<BaseScene>(Text("SceneElements/", name, "/", name));
    if (!scene) throw std::runtime_error(Text("Failed to load scene ", name));
    scene->setObjectName(name);
    UIUtils::SetParent(*scene, *SceneBindings::Instance()->SceneCanvas);

    // The new scene is already the active one during its Setup. Until the guard is dismissed, a
    // throw deletes it and puts the old one back.
    const QPointer old = std::exchange(ActiveScene, scene);
    auto takeBack = qScopeGuard([this, scene, old] {
        if (scene) scene->deleteLater();
        ActiveScene = old;
    });
    co_await scene->Setup(std::move(arguments));
    // From here on the new scene stays, even if CleanUp of the old one throws; the old one is
    // deleted either way.
    takeBack.dismiss();

    if (!old) co_return;
    DropDrawingBuffersAfter(*old);
    const auto destroyOld = qScopeGuard([old] {
        if (old) old->deleteLater();
    });
    co_await old->CleanUp();
}

bool UIManager::IsSceneActive(std::string_view name) const {
    return ActiveScene && ActiveScene->objectName().toStdString() == name;
}

}
