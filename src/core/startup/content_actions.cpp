/*
 * Two steps of the start-up: one loads the content library, the other sets up remote configuration
 * and experiments. The first reports only when loading has ended, while the second completes at
 * once and can still report a failure from its background part.
 */
#include "core/startup/content_actions.h"

#include "commands/pipeline/player_command.h"
#include "content/configuration/global_experiment_manager.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/templates/entity_template_manager.h"
#include "platform/configuration/remote_configuration_sdk.h"
#include "runtime/application.h"
#include "runtime/exception_utils.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/services/discovery.pb.h"
#include "services/discovery/product_initialization_results.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RemoteConfigurationInitDependencyAction");

QCoro::Task<> EntityTemplateInitDependencyAction::Execute() {
    try {
        if (co_await ServiceLocator::GlobalEntityTemplateManager->Init(Application::DataFolder()))
            OnComplete();
        else OnFailed("Failed to initialize content library", PanicSolution::Restart);
    } catch (const FileError& error) {
        // Only a full disk gets its own message; other file errors go on to whoever awaits this
        // step.
        if (!ExceptionUtils::IsHDFull(error)) throw;
        OnDiskFull();
    }
}

// Without the service the game goes on with what an earlier fetch brought.
static QCoro::Task<ConfigurationValues> FetchOutsideValues() {
    RemoteConfigurationSdk& sdk = RemoteConfigurationSdk::Current();
    try {
        co_await sdk.Fetch(std::chrono::milliseconds(1));
        co_await sdk.Activate();
    } catch (const std::exception& error) {
        log.Error("Failed to fetch the remote configuration ", error.what());
    }
    // Reached after a failure too. If Fetch throws, Activate is skipped and the values active
    // before are returned.
    co_return sdk.ActiveValues();
}

QCoro::Task<> RemoteConfigurationInitDependencyAction::Execute() {
    ServiceLocator::RemoteConfiguration = std::make_shared<RemoteConfigurationManager>(
        [](const schema::PlayerCommand& command) {
            // Not awaited: the command is queued, and an error in it goes to WrapErrors instead of
            // the manager.
            TaskExtensions::WrapErrors(PlayerCommand::Enqueue(PlayerCommand(command)));
        },
        FetchOutsideValues);
    ServiceLocator::GlobalExperimentManager = std::make_shared<GlobalExperimentManager>();
    // The step is passed as a parameter and not captured: the lambda object is gone after this
    // statement, and its captures with it, while parameters live in the coroutine's own frame. The
    // step itself must outlive the background work, which is why the executor is kept after
    // loading.
    TaskExtensions::WrapErrors([](RemoteConfigurationInitDependencyAction& action) -> QCoro::Task<> {
        const auto manager = ServiceLocator::RemoteConfiguration;
        // Experiments are initialized only once the configuration has succeeded, so at most one of
        // the two failures is reported.
        if (!co_await manager->Init(GameState::ProductConfiguration->response->remote_config()))
            action.OnFailed("Failed to initialize remote configuration", PanicSolution::Restart);
        else if (!co_await ServiceLocator::GlobalExperimentManager->Init())
            action.OnFailed("Failed to initialize global experiment manager", PanicSolution::Restart);
    }(*this));
    // From here the steps that depend on this one may begin, so they can't count on either Init
    // having ended.
    OnComplete();
    co_return;
}

}
