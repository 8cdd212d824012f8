/*
 * Default steps of a scene's life, each finishing at once, so that a derived scene overrides just
 * what it needs; Escape starts the quit prompt without waiting for it.
 */
#include "ui/base_scene.h"

#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

QCoro::Task<> BaseScene::Setup(std::shared_ptr<BaseSceneArguments>) { co_return; }

QCoro::Task<> BaseScene::OnDisplayed() { co_return; }

QCoro::Task<> BaseScene::CleanUp() { co_return; }

void BaseScene::OnEscapePressed() { TaskExtensions::WrapErrors(ServiceLocator::UI->BeginPromptQuit()); }

}

#include "moc_base_scene.cpp"
